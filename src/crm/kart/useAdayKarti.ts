import { computed, inject, onScopeDispose, reactive, ref, watch, type InjectionKey } from 'vue'
import { api, belirsizMi, listeIste } from '../../shared/api'
import { farklar, formaAl, yazildiMi } from '../../shared/form/degisiklik'
import { useIslem } from '../../shared/islem'
import { useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import { anAlani } from '../../shared/tarih'
import { useTekDegisiklik } from '../../shared/tekKayit'
import type { Doktor } from '../../shared/types'
import { useYukleyici } from '../../shared/yukle'
import type { SablonTipi } from '../aday'
import { isYukuDegisti } from '../cerceve/isYuku'
import { useSecenekler, useTemsilciler } from '../secenekler'
import type { AdayHasta, CrmSube, Reklam, Sablon, WpHat } from '../types'

export const adayFormu = (aday: AdayHasta) => ({
  ad: aday.ad ?? '',
  soyad: aday.soyad ?? '',
  telefon: aday.telefon ?? '',
  aciklama: aday.aciklama ?? '',
  durumu: aday.durumu,
  sorumluId: aday.sorumluJson?.id ?? null,
  subeId: aday.sube?.id ?? null,
  reklamId: aday.reklam?.id ?? null,
  createDate: anAlani(aday.createDate),
})
export type AdayFormu = ReturnType<typeof adayFormu>

/** The server may leave out lists that would be empty. */
const kartYaniti = (aday: AdayHasta): AdayHasta => ({
  ...aday,
  gorusmeNotJsonList: aday.gorusmeNotJsonList ?? [],
  followupJsonList: aday.followupJsonList ?? [],
  chatJsonList: aday.chatJsonList ?? [],
  randevuJsonList: aday.randevuJsonList ?? [],
  callRecordJsonList: aday.callRecordJsonList ?? [],
})

/** Forms that were sent, by user and candidate, while nobody knows whether they were stored. */
const belirsizler = new Map<string, { form: AdayFormu; kayitliForm: AdayFormu }>()

/**
 * What the sections of a candidate's card share. It belongs to one candidate: for another one the card's content is made
 * anew, so that a late answer of the first can't touch the second. `bildir` tells the opener of a change.
 */
export function adayKartiKur(hastaId: number, bildir: (aday: AdayHasta) => void) {
  const user = useUser()
  function degisti(aday: AdayHasta) {
    bildir(aday)
    void isYukuDegisti.trigger()
  }
  const yonetir = computed(() => user.isManagerOrControl)

  const kayit = useYukleyici(
    async (id: number) => {
      const { data } = await api.post<AdayHasta | null>('/api/crm/hasta/detail', { id })
      if (!data?.id) throw new Error('Kayıt okunamadı')
      return kartYaniti(data)
    },
    (): AdayHasta | null => null,
    { hataMetni: 'Veri yüklenemedi.', sessiz: true },
  )

  const anahtar = `${user.user?.id}/${hastaId}`
  const kalan = belirsizler.get(anahtar)
  const form = ref<AdayFormu | null>(kalan?.form ?? null)
  const kayitliForm = ref<AdayFormu | null>(kalan?.kayitliForm ?? null)
  watch(
    kayit.veri,
    (aday) => {
      if (!aday) return
      const yeni = adayFormu(aday)
      const eski = kayitliForm.value
      if (form.value && eski) {
        const alinan = formaAl(form.value, eski, yeni)
        form.value = alinan.form
        kayitliForm.value = alinan.temel
      } else {
        form.value = { ...yeni }
        kayitliForm.value = yeni
      }
    },
    { flush: 'sync' },
  )
  function formuBirak() {
    const kalacak = { form: { ...form.value! }, kayitliForm: { ...kayitliForm.value! } }
    if (Object.keys(farklar(kalacak.form, kalacak.kayitliForm)).length) belirsizler.set(anahtar, kalacak)
    else belirsizler.delete(anahtar)
  }
  onScopeDispose(() => belirsizler.has(anahtar) && formuBirak())
  function kalaniSoyle(aday: AdayHasta) {
    if (!kalan) return
    if (!yazildiMi(kalan.form, kalan.kayitliForm, adayFormu(aday)))
      return useAlert().showToast(
        'Bu adaydaki son değişikliğinizin kaydedildiği belli değil, yazdıklarınız duruyor. Gerekliyse yeniden "Güncelle"ye basın.',
        'warning',
      )
    belirsizler.delete(anahtar)
    useAlert().showToast('Bu adaydaki son değişikliğiniz kaydedilmiş.')
  }

  const kullanicilar = useTemsilciler()
  const tumSubeler = useSecenekler<null, CrmSube>('/api/crm/sube/list', () => ({ all: true }))
  const tumHatlar = useSecenekler<null, WpHat>('/api/crm/hat/tum-liste', () => ({}))
  const doktorlar = useSecenekler<number, Doktor>('/api/crm/doktor/list', (id) => ({ id }))
  const sorumlununki = (sorumluId: number | null) => (sorumluId ? { sorumluId } : {})
  const hatlar = useSecenekler<number | null, WpHat>('/api/crm/hat/list', sorumlununki)
  const reklamlar = useSecenekler<number | null, Reklam>('/api/crm/reklam/list', sorumlununki)
  const sablonlar = {
    CHAT: useSecenekler<SablonTipi, Sablon>('/api/crm/template/list', (tip) => ({ tip })),
    GORUSME_NOT: useSecenekler<SablonTipi, Sablon>('/api/crm/template/list', (tip) => ({ tip })),
  }

  const sablonIslemi = useIslem()
  const tekSablonSilme = useTekDegisiklik()
  const sablonSil = (tip: SablonTipi, id: number) =>
    sablonIslemi.yap({
      istek: () =>
        tekSablonSilme(
          () => api.post('/api/crm/template/sil', { id }),
          async () => !(await listeIste<Sablon>('/api/crm/template/list', { tip })).some((s) => s.id === id),
        ),
      oldu: 'Şablon silindi.',
      olmadi: 'Silinemedi',
      sonra: () => sablonlar[tip].degistir((eski) => eski.filter((s) => s.id !== id)),
    })

  const yenile = () => kayit.yukle(hastaId, { sessiz: true })
  const okundu = ref(false)
  // Without an agent these lists hold everybody's, so they wait for the record.
  watch([okundu, () => (yonetir.value ? (form.value?.sorumluId ?? null) : null)], ([hazir, sorumluId]) => {
    if (!hazir) return
    void hatlar.yukle(sorumluId)
    void reklamlar.yukle(sorumluId)
  })
  watch(
    () => form.value?.subeId ?? kayit.veri.value?.sube?.id,
    (subeId) => (subeId ? void doktorlar.yukle(subeId) : doktorlar.sifirla()),
    { immediate: true },
  )
  async function ac() {
    if (await yenile()) kalaniSoyle(kayit.veri.value!)
    okundu.value = true
    for (const tip of ['CHAT', 'GORUSME_NOT'] as const) void sablonlar[tip].yukle(tip)
    if (yonetir.value) for (const liste of [kullanicilar, tumSubeler, tumHatlar]) void liste.yukle(null)
  }
  void ac()

  function hatSahibi(telefonNo: string): string {
    const hatlari = tumHatlar.veri.value.length ? tumHatlar.veri.value : hatlar.veri.value
    const sorumlu = hatlari.find((hat) => hat.telefonNo === telefonNo)?.sorumlu
    return sorumlu ? `${sorumlu.name} ${sorumlu.lastName}` : ''
  }

  return reactive({
    hastaId,
    /** The load itself, for the place where the record stands. */
    kayit,
    /** The candidate as last received; the sections are shown only once it has arrived. */
    aday: computed(() => kayit.veri.value!),
    /** The candidate's fields as they stand in the form, saved or not. */
    form: computed(() => form.value!),
    /** The same fields as the record had filled them when the user began to change them. */
    kayitliForm: computed(() => kayitliForm.value!),
    /** What was typed outlives the card from when it is sent until its outcome is known. */
    formGonderiliyor: formuBirak,
    formSonucu: (hata?: unknown) => void (belirsizMi(hata) || belirsizler.delete(anahtar)),
    /** Managers and controllers change what belongs to the agents' work itself. */
    yonetir,
    kullanicilar: kullanicilar.veri,
    subeler: computed((): Pick<CrmSube, 'id' | 'ad'>[] =>
      yonetir.value ? tumSubeler.veri.value : (user.user?.subeList ?? []),
    ),
    /** Of the form's branch, else of the saved one. */
    doktorlar: doktorlar.veri,
    hatlar: hatlar.veri,
    /** Who answers on a messaging line. */
    hatSahibi,
    reklamlar: reklamlar.veri,
    /** The user's own texts for a kind of box. */
    sablonlar: { CHAT: sablonlar.CHAT.veri, GORUSME_NOT: sablonlar.GORUSME_NOT.veri },
    sablonlariYukle: (tip: SablonTipi) => sablonlar[tip].yukle(tip),
    sablonSil,
    /** Reads the record anew; the shown one stays until the answer is there. */
    yenile,
    /** After a change that was stored and whose reply is not the record itself. What can't be seen then is told. */
    async kaydedildi() {
      if (await yenile()) degisti(kayit.veri.value!)
      else useAlert().showToast('Kaydedildi, ancak kart yenilenemedi.')
    },
    /** Takes in the record that a change was answered with. */
    al(aday: AdayHasta) {
      kayit.degistir(() => kartYaniti(aday))
      degisti(aday)
    },
    /** Takes a changed part into the record shown. */
    degistir: (degisim: (aday: AdayHasta) => AdayHasta) => kayit.degistir((aday) => aday && degisim(aday)),
  })
}
type AdayKarti = ReturnType<typeof adayKartiKur>
export const ADAY_KARTI: InjectionKey<AdayKarti> = Symbol('adayKarti')

export const useAdayKarti = () => inject(ADAY_KARTI)!
