/*
 * Turns a list of leads into a call plan: the order in which the leads arrive becomes their
 * priority, and a sentence made from a lead's own figures becomes its reason. The route checks the
 * role first, then the list, and builds the plan last. Nothing is read from the store or kept
 * between requests.
 */
import { Hono } from 'hono'
import type { OncelikLead, OncelikPlani } from '../../src/crm/lead/oncelik'
import { govdeOku } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { crmMi } from './aday'

const EN_COK = 150
/**
 * NaN and Infinity are numbers to typeof, so they are ruled out separately.
 */
const sayiMi = (deger: unknown): deger is number => typeof deger === 'number' && Number.isFinite(deger)

/**
 * Conditions that fail leave false behind, which the filter drops. With a gap of -2 and no calls
 * it gives "Planlanan arama 2 gün gecikti, Hiç aranmadı."; with no reason left the fallback
 * sentence stands.
 */
function gerekce({ sonFollowupGunFarki, callCount, donulecekSayisi, kayitGunSayisi }: OncelikLead): string {
  const nedenler = [
    sayiMi(sonFollowupGunFarki) && sonFollowupGunFarki < 0 && `Planlanan arama ${-sonFollowupGunFarki} gün gecikti`,
    sonFollowupGunFarki === null && 'Sonraki araması planlanmamış',
    !callCount && 'Hiç aranmadı',
    donulecekSayisi >= 3 && `${donulecekSayisi} kez dönülmesi gerekti`,
    sayiMi(kayitGunSayisi) && kayitGunSayisi <= 3 && 'Yeni kayıt, ilgisi taze',
  ].filter(Boolean)
  return `${nedenler.join(', ') || 'Bugün aranması planlı'}.`
}

/** Stands in for the outside language model: the same leads always get the same plan. */
export function oncelikRoutes(_depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/ai/analiz/oncelik-plani', async (c) => {
    rolGerekli(c, crmMi)
    const { leadler } = await govdeOku(c)
    if (!Array.isArray(leadler) || !leadler.length || leadler.length > EN_COK)
      return reddet(400, `En az 1, en çok ${EN_COK} hasta analiz edilebilir.`)
    // A null entry has no id and is refused here, before gerekce would take it apart.
    if (!leadler.every((lead) => sayiMi(lead?.id))) return reddet(400, 'İstek okunamadı')
    // A model asked about one person tends to answer in prose instead of a list.
    if (leadler.length === 1)
      return c.json({
        oncelikler: [],
        toplamAnalizlenen: 1,
        hamYanit: 'Listede tek hasta var; önce onu aramanız yeterli. Görüşmeden önce son notu okuyun.',
      } satisfies OncelikPlani)
    return c.json({
      oncelikler: (leadler as OncelikLead[]).map((lead, i) => ({
        id: lead.id,
        oncelik: i + 1,
        gerekce: gerekce(lead),
      })),
      toplamAnalizlenen: leadler.length,
    } satisfies OncelikPlani)
  })
  return app
}
