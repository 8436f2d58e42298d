import { useUser } from '../shared/oturum/user'

/** Goes with the calls of whoever works in several laboratories: they would else answer for all of them together. */
export function secilenLab(): number | undefined {
  const { user, labSubeId } = useUser()
  return (user?.labSubeList?.length ?? 0) > 1 ? (labSubeId ?? undefined) : undefined
}
