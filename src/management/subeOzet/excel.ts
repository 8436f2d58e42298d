/*
 * Writes the branch summary to an .xlsx file through the shared export helper. One table of
 * headings and field names drives all columns, and the total, when there is one, goes through it
 * as the last row like another branch. The period becomes part of the file name, and the group's
 * name, cut to 28 characters, stays within Excel's limit of 31 for a sheet.
 */
import { kitapKaydet } from '../../shared/cikti/disaAktar'
import type { SubeOzet, SubeOzetSatir } from '../types'

/**
 * The order here is the order of the columns. A misspelt field fails to compile, but a heading
 * paired with the wrong field does not.
 */
const SUTUNLAR: readonly [baslik: string, alan: keyof SubeOzetSatir][] = [
  ['Şube', 'subeAd'],
  ['Hasta', 'iceriGirenHasta'],
  ['Muayene', 'muayeneEdilenHasta'],
  ['İçeri Giren', 'iceriGirenMiktar'],
  ['Anlaşma', 'anlasmaMiktar'],
  ['CRM Anlaşma', 'dijitalOnaylananPlanMiktar'],
  ['Bek. Anlaşma', 'beklenenAnlasmaHedef'],
  ['Kabul Oran %', 'anlasmaOran'],
  ['Ciro', 'ciroMiktar'],
  ['Blokede (ciro dışı)', 'blokedeMiktar'],
  ['Bek. Ciro', 'beklenenCiroHedef'],
  ['Gider', 'giderMiktar'],
  ['Kar', 'kar'],
  ['Aktif Borç', 'subeHastaToplamBorc'],
  ['Aktif Borç Orto', 'subeHastaToplamBorcOrto'],
  ['Anlaşma Orto', 'anlasmaMiktarOrto'],
  ['Gri Miktar', 'tedaviBaslmayanHastaTedaviMiktar'],
  ['Net Anlaşma', 'netAnlasma'],
  ['Kesinleşmemiş', 'kesinlesmemisMiktar'],
  ['CRM Kesinleşmemiş', 'dijitalKesinlesmemisPlanMiktar'],
  ['Eski Aktif Borç', 'eskiAktifBorc'],
  ['Eski Tahsilat %', 'eskiTahsilatOran'],
  ['RÖM %', 'romOran'],
  ['Yeni Tahsilat %', 'yeniTahsilatOran'],
  ['Anlaşma Tedavi', 'onayTedaviMiktar'],
  ['Anlaşma İmplant', 'onayImplantMiktar'],
  ['Anlaşma Orto (detay)', 'onayOrtoMiktar'],
  ['Anlaşma Ciro', 'yeniAnlasilanCiroMiktar'],
  ['Bek. Anlaşma Ciro', 'beklenenAnlasmaOranli'],
  ['Eski Ciro', 'eskiAnlasmaCiro'],
  ['Bek. Eski Ciro', 'beklenenRomTahsilat'],
  ['Takılan İmplant', 'takilanImplantAdet'],
  ['Bağlanan İmplant', 'implantBaglamaAdet'],
]

/** The period's figures as a workbook, each value as it came. */
export const ozetiKaydet = ({ satirlar, toplam }: SubeOzet, grup: string, bas: string, bit: string) =>
  kitapKaydet<SubeOzetSatir>(`sube_anlik_durum_${bas}_${bit}.xlsx`, {
    ad: grup.slice(0, 28),
    sutunlar: SUTUNLAR.map(([baslik, alan]) => ({
      baslik,
      // The cast only informs the compiler and converts nothing, so numbers reach the helper as
      // numbers and missing values as null or undefined.
      deger: (satir) => satir[alan] as string | number | null | undefined,
    })),
    satirlar: toplam ? [...satirlar, toplam] : satirlar,
  })
