/*
 * Builds the user table's state: rows pass the text search and the column filters in useTablo
 * first, then the chosen branch. The chips are counted between these two steps, so each tells what
 * choosing it would show under the current filters. Search text, filters and branch are separate
 * states, and a change in one recomputes rows and chips.
 */
import { computed, ref } from 'vue'
import { telefonGoster, cizgili } from '../../shared/bicim'
import type { Cip } from '../../shared/liste/CipCubugu.vue'
import { metinSuz } from '../../shared/liste/liste'
import { useTablo, type Sutun } from '../../shared/liste/tablo'
import { kisaRolAdi } from '../../shared/oturum/roller'
import type { Katalog } from '../katalog'
import { adSoyad } from './hesap'
import type { Hesap, SecilirSube } from './types'

const sabit = { siralanmaz: true }
/**
 * These columns are not sortable and disappear on narrow screens.
 */
const genis = { siralanmaz: true, sinif: 'max-[768px]:hidden' }
const sutunlar: Sutun<Hesap>[] = [
  { alan: 'ad', ad: 'Ad Soyad', deger: adSoyad, kalin: true, suzulur: true, ornek: 'Ad...' },
  { alan: 'email', ad: 'Email', yaz: cizgili, suzulur: true, ornek: 'Email...', ...genis },
  { alan: 'phone', ad: 'Telefon', yaz: (tel) => telefonGoster(tel, '—'), suzulur: true, ornek: 'Tel...', ...genis },
  { alan: 'rol', ad: 'Rol', deger: (h) => kisaRolAdi(h.roleAd), suzulur: 'secim', ...sabit, sinif: '[&>select]:w-24' },
  {
    alan: 'subeler',
    ad: 'Şubeler',
    suzulur: true,
    ornek: 'Şube...',
    ...genis,
    // Joins the branch names into one text, so a filter can match any of them.
    deger: (h) => h.subeler.map((s) => s.ad).join(' '),
  },
  { alan: 'bolge', ad: 'Bölge', yaz: cizgili, suzulur: true, ornek: 'Bölge...', ...genis },
  { alan: 'durum', ad: 'Durum', deger: (h) => (h.blocked === 1 ? 'Bloklu' : 'Aktif'), suzulur: 'secim', ...sabit },
  {
    alan: 'dijital',
    ad: 'Dijital',
    suzulur: 'secim',
    ...genis,
    deger: (h) => (h.isDijitalUser === 1 ? 'Evet' : 'Hayır'),
  },
  {
    alan: 'hekimler',
    ad: 'Sorumlu Hekim',
    suzulur: true,
    ornek: 'Hekim...',
    ...genis,
    deger: (h) => h.hekimler.map(adSoyad).join(' '),
  },
]
/** 0 stands for users without a branch. */
const subedeMi = (hesap: Hesap, subeId: number | null) =>
  subeId === null || (subeId ? hesap.subeler.some((s) => s.id === subeId) : !hesap.subeler.length)

/** The accounts that pass search, column filters and the chosen branch; each branch's chip counts what it would show. */
export function useHesapTablosu(liste: Katalog<Hesap>, subeler: Katalog<SecilirSube>) {
  const aranan = ref('')
  const suzulen = useTablo(() => liste.veri.value, sutunlar, {
    alan: 'ad',
    yon: 'artan',
    eksik: 'sonda',
    // Name, email and phone are searched as one text; empty ones are dropped first.
    ekranSuzgeci: (hepsi) =>
      metinSuz(hepsi, aranan.value, (h) => [h.name, h.lastName, h.email, h.phone].filter(Boolean).join(' ')),
  })
  const secilenSube = ref<number | null>(null)
  const cipler = computed(() => {
    const cip = (deger: number | null, ad: string, ipucu?: string): Cip<number | null> => {
      // Null until the list has arrived, so a chip is not dimmed as if it had counted 0. A user in
      // two branches counts in both chips, and their sum can exceed Tümü.
      const sayi = liste.geldi.value ? suzulen.gorunen.value.filter((h) => subedeMi(h, deger)).length : null
      return { deger, ad, ipucu, sayi, soluk: sayi === 0 }
    }
    return [
      cip(null, 'Tümü'),
      ...subeler.veri.value.map((s) => cip(s.id, s.ad)),
      cip(0, 'Şubesiz', 'Hiçbir şubeye atanmamış kullanıcılar'),
    ]
  })
  const { suzgec } = suzulen
  // The gorunen after the spread replaces the one of useTablo for the table only. The chips keep
  // the wider list, otherwise choosing one branch would shrink the counts of the others.
  return {
    tablo: {
      ...suzulen,
      gorunen: computed(() => suzulen.gorunen.value.filter((h) => subedeMi(h, secilenSube.value))),
    },
    aranan,
    suzuluyor: computed(() => Object.values(suzgec).some(Boolean)),
    // Empties the column filters only; the search text and the chosen branch stay.
    suzgeciBosalt: () => Object.keys(suzgec).forEach((alan) => (suzgec[alan] = '')),
    secilenSube,
    cipler,
  }
}
