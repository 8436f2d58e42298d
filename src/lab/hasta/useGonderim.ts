import { computed, reactive, ref, shallowRef, toRefs } from 'vue'
import { api, listeOku } from '../../shared/api'
import { hatayiSoyle, useMesgul } from '../../shared/islem'
import { useAlert } from '../../shared/pencere/useAlert'
import { bugun, gunEkle, gunMetni } from '../../shared/tarih'
import { useListesizTekKayit } from '../../shared/tekKayit'
import { fotolariGonder, stlGonder } from '../klinikDosyalari'
import type { HastaOlcuSatiri, Olcu } from '../types'
import { olcuGovdesi, type OlcuFormu, type YeniUye } from './gonderim'

/** What tells one order of a patient from another. */
const icerikMetni = (
  { renk, abutmentTip }: { renk: string | null; abutmentTip: string | null },
  aciklama: string,
  uyeler: readonly { disNo: string; labIslemTipId: number | null }[],
) => JSON.stringify([renk, abutmentTip, aciklama.trim(), uyeler.map((u) => `${u.disNo}/${u.labIslemTipId}`).sort()])

/**
 * Sends an order and then its files. Once the order is stored it stays so: whatever file fails is told, and the next
 * press sends only what is missing.
 */
export function useGonderim(hastaId: () => number | string, form: object) {
  const { showToast } = useAlert()
  const { mesgul, calistir } = useMesgul()
  const ilerleme = reactive({ ad: '', yuzde: 0 })
  const adim = (ad: string, yuzde: number) => Object.assign(ilerleme, { ad, yuzde })

  const olcuId = ref<number | null>(null)
  const foto = shallowRef<File | null>(null)
  const stller = shallowRef<File[]>([])
  const gidenler = reactive({ foto: false, stl: false })
  const fotoBekliyor = () => !!foto.value && !gidenler.foto
  const stlBekliyor = () => !!stller.value.length && !gidenler.stl
  const dosyaBekliyor = computed(() => fotoBekliyor() || stlBekliyor())
  /** What kept the files of the stored order from arriving. */
  const dosyaHatalari = ref<string[]>([])
  const tamam = ref(false)

  /** What an order is called that turns up stored: its files were to follow it. */
  const ad = 'ölçü, dosyaları hariç'
  // Only the few new orders need be looked into. One may have been shipped by the time the form is opened again.
  const yeniOlculer = async () => {
    const { data } = await api.get(`/api/v2/klinik/laboratuvar/hasta/${hastaId()}/olculer`)
    const dun = gunEkle(bugun(), -1)
    const yeniler = listeOku<HastaOlcuSatiri>(data).filter((o) => o.durum === 'A' || gunMetni(o.tarih) >= dun)
    return Promise.all(
      yeniler.map(async ({ id }) => {
        const { data: olcu } = await api.get<Olcu>(`/api/v2/lab/olcu/${id}/detay`)
        const aciklama = olcu.asamaList.find((a) => a.durum === 'A')?.aciklama ?? ''
        return { id, ad, ozet: icerikMetni(olcu, aciklama, olcu.uyeList) }
      }),
    )
  }
  const tekKayit = useListesizTekKayit(yeniOlculer, {
    anahtar: () => `olcu/${hastaId()}`,
    form: reactive({ ...toRefs(form), foto, stller }),
  })

  async function olcuyuKaydet(form: OlcuFormu, uyeler: readonly YeniUye[], doktorId: number) {
    adim('Ölçü kaydediliyor...', 5)
    const govde = olcuGovdesi(form, uyeler)
    const { id } = await tekKayit(
      async () => {
        const yol = `/api/v2/klinik/lab-olcu/hasta/${hastaId()}/gonder`
        return { id: Number((await api.post(yol, govde, { params: { doktorId } })).data) }
      },
      { ad, ozet: icerikMetni(form, form.aciklama, uyeler) },
    )
    olcuId.value = id
    return id
  }
  async function dosyalariGonder(id: number) {
    const hatalar: string[] = []
    if (fotoBekliyor()) {
      adim('Foto yükleniyor...', 20)
      hatalar.push(...(await fotolariGonder(id, [foto.value!])))
      gidenler.foto = !hatalar.length
    }
    if (stlBekliyor()) {
      if (stller.value.length > 1) adim('STL dosyaları sıkıştırılıyor...', 40)
      const { hata } = await stlGonder(id, stller.value, (yuzde) => adim('STL dosyası yükleniyor...', yuzde))
      gidenler.stl = !hata
      if (hata) hatalar.push(hata)
    }
    return hatalar
  }
  const gonder = (form: OlcuFormu, uyeler: readonly YeniUye[], doktorId: number) =>
    calistir(async () => {
      dosyaHatalari.value = []
      try {
        const id = olcuId.value ?? (await olcuyuKaydet(form, uyeler, doktorId))
        dosyaHatalari.value = await dosyalariGonder(id)
        tamam.value = !dosyaHatalari.value.length
        // A large scan takes its time; the user may long be on another tab or patient.
        if (!tamam.value) showToast(`Ölçü kaydedildi (#${id}), ancak dosyası gönderilemedi.`, 'warning')
      } catch (e) {
        hatayiSoyle(e, 'Beklenmeyen hata', 'Ölçü gönderilemedi: ')
      } finally {
        adim('', 0)
      }
    })

  function sifirla() {
    olcuId.value = foto.value = null
    stller.value = []
    dosyaHatalari.value = []
    gidenler.foto = gidenler.stl = tamam.value = false
  }
  return { mesgul, ilerleme, olcuId, foto, stller, gidenler, dosyaBekliyor, dosyaHatalari, tamam, gonder, sifirla }
}
export type Gonderim = ReturnType<typeof useGonderim>
