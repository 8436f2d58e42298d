/*
 * Sends a dial command to the server and tells the outcome in a toast. The request runs inside
 * calistir, which belongs to the returned mesgul, and failures are caught here, so callers get no
 * error to handle.
 */
import { isAxiosError } from 'axios'
import { api, hataMetni } from '../shared/api'
import { telefonGoster } from '../shared/bicim'
import { useMesgul } from '../shared/islem'
import { useAlert } from '../shared/pencere/useAlert'

function hataSozu(hata: unknown) {
  const veri: unknown = isAxiosError(hata) ? hata.response?.data : null
  const soz = (veri as { message?: unknown } | null)?.message
  // The server's own message wins if it is a non-empty text; otherwise hataMetni words the error.
  return typeof soz === 'string' && soz ? soz : hataMetni(hata, 'Komut gönderilemedi.')
}

/** Lets the agent's own phone dial a candidate's number; it may be asleep or out of reach. */
export function useTelefonCaldir() {
  const { showToast } = useAlert()
  const { mesgul, calistir } = useMesgul()

  async function caldir(phone: string, hastaId: number) {
    if (!phone.trim()) return
    await calistir(async () => {
      try {
        const { data } = await api.post<{ sent?: boolean; delivered?: boolean } | null>('/api/crm/call-logger/dial', {
          phone,
          hastaId,
        })
        // An empty reply counts as not sent. Only an explicit false in delivered means no answer
        // from the phone; if the field is missing, the call is taken as ringing.
        if (!data?.sent) showToast('Cihaz çevrimdışı. Telefonundaki uygulamayı aç.', 'warning')
        else if (data.delivered === false)
          showToast('📵 Telefon yanıt vermedi (uykuda olabilir). Telefonu eline alıp tekrar dene.', 'warning')
        else showToast(`📞 Telefonun çalıyor: ${telefonGoster(phone)}`)
      } catch (hata) {
        showToast(hataSozu(hata), 'error')
      }
    })
  }
  return { mesgul, caldir }
}
