/*
 * Gives the orders in the store demo notes, photos and STL scans, so users, orders and note types
 * must be there first. One walk over the orders decides by position and by random draws what each
 * gets. A dated stage 'C' is what lets laboratory notes in and marks scans as downloaded. File
 * contents are functions, so a picture is drawn only when somebody asks for it.
 */
import { demoFilm } from '../patient/demoFilm'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'

/** A scan that any viewer opens: a pyramid in place of somebody's jaw. */
function demoTarama(): Uint8Array<ArrayBuffer> {
  const [a, b, c, tepe] = ['0 0 0', '10 0 0', '5 9 0', '5 3 8']
  // The base runs a, c, b so that it faces outward like the sides: its cross product has z = 5·0 −
  // 9·10 = −90, which is down. The normals are zero, so only this order of corners tells the
  // direction.
  const yuzler = [
    [a, c, b],
    [a, b, tepe],
    [b, c, tepe],
    [c, a, tepe],
  ].map((yuz) => `facet normal 0 0 0\nouter loop\n${yuz.map((n) => `vertex ${n}`).join('\n')}\nendloop\nendfacet`)
  return new Uint8Array(new TextEncoder().encode(`solid tarama\n${yuzler.join('\n')}\nendsolid tarama\n`))
}

const NOTLAR: [tip: string, yazan: string, icerik: string][] = [
  ['Hekim Notu', 'doktor', 'Oklüzyon hafif alçak olsun, karşıt diş uzamış.'],
  ['Klinik Notu', 'sekreter', 'Hasta cuma günü yurt dışına çıkıyor, randevusu perşembe.'],
  ['Lab Notu', 'labiskabul', 'Ölçüde kenar net değil, hekimle görüşüldü; devam.'],
  ['Lab Notu', 'labtasarim', 'Kontaklar sıkı tasarlandı, provada kontrol edilsin.'],
  ['Risk Notu', 'labiskabul', 'Preparasyon derinliği yetersiz, kırılma riski var.'],
]

/** Notes, photos and scans of the demo orders, each from the people who have had the order by then. */
export function olcuEkDemo(depo: Depo) {
  const r = rastgele(445)
  const kisi = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
  const filmler = new Map<number, Uint8Array<ArrayBuffer>>()
  const film = (no: number) => {
    if (!filmler.has(no)) filmler.set(no, demoFilm(no))
    return filmler.get(no)!
  }
  const tarama = demoTarama()

  for (const [sira, olcu] of depo.olculer.entries()) {
    const klinik = { olcuId: olcu.id, createDate: olcu.tarih, createdById: kisi('sekreter') }
    const kabul = olcu.asamalar.find((a) => a.durum === 'C' && a.tarih)
    for (const [tip, yazan, icerik] of NOTLAR) {
      const labdan = yazan.startsWith('lab')
      // The draw stands first, so each note makes its call even when the order has no dated 'C'
      // stage, and later draws don't shift with that.
      if (!r.olasi(0.2) || (labdan && !kabul)) continue
      depo.olcuNotlari.push({
        id: depo.yeniId(),
        olcuId: olcu.id,
        noteTypeId: depo.olcuNotTipler.find((t) => t.ad === tip)!.id,
        icerik,
        createDate: labdan ? kabul!.tarih! : olcu.tarih,
        createdById: kisi(yazan),
      })
    }

    // A repeated order never comes without a photo.
    const fotoAdet = olcu.oncekiOlcuId ? 2 : sira % 3
    for (let n = 1; n <= fotoAdet; n++) {
      // Wraps at 16, so the cache above holds at most 16 pictures however many orders there are.
      const no = (sira + n) % 16
      depo.olcuFotolari.push({
        ...klinik,
        id: depo.yeniId(),
        ad: `agiz-ici-${n}.png`,
        tur: 'image/png',
        icerik: () => film(no),
      })
    }

    // The digital order at position 5 gets all three files, as 5 % 4 is 1; the one at position 3
    // gets none.
    const stlAdet = olcu.alinmaTipi === 'D' ? [1, 3, 1, 0][sira % 4] : 0
    for (const ad of ['ust-cene.stl', 'alt-cene.stl', 'kapanis.stl'].slice(0, stlAdet))
      depo.olcuStlleri.push({
        ...klinik,
        id: depo.yeniId(),
        originalName: ad,
        indirildi: Boolean(kabul),
        icerik: () => tarama,
      })
  }
}
