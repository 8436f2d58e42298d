import { useUser } from '../shared/oturum/user'

/** Goes with the calls of whoever works in several laboratories: they would else answer for all of them together. */
export function secilenLab(): number | undefined {
  const { user, labSubeId } = useUser()
  return (user?.labSubeList?.length ?? 0) > 1 ? (labSubeId ?? undefined) : undefined
}
/** Who designs in the chosen laboratory; where none is chosen, in all of the user's. */
export const tasarimciAdresi = (lab: number | string) => `/api/v2/lab/olcu/tasarimci-list${lab && `?labSubeId=${lab}`}`
