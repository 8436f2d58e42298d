import { ref } from 'vue'
import { api } from '../shared/api'

/** Unread items of the inbox, as the bottom tab shows them. */
export const okunmamis = ref(0)

let sira = 0
export async function okunmamisiSay() {
  const benim = ++sira
  try {
    const { data } = await api.get<{ okunmamis?: number }>('/api/v2/mobil/bildirim/sayi')
    if (benim === sira) okunmamis.value = Number(data?.okunmamis) || 0
  } catch {
    // The last count stays.
  }
}
