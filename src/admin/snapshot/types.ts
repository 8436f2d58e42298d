/** What an administrator can correct of a snapshot. Amounts are in lira. */
export interface SnapshotDegerleri {
  aktifBorc: number | null
  borcluHastaSayisi: number | null
  romHedef: number | null
  romGerceklesen: number | null
  romHastaSayisi: number | null
  toplamHastaSayisi: number | null
  tahsilatToplam: number | null
  yeniHastaSayisi: number | null
  tedaviYapilanHastaSayisi: number | null
  aciklama: string
}
/** A branch's figures as they stood when the month ended. */
export interface AylikSnapshot extends SnapshotDegerleri {
  id: number
  /** yyyy-mm */
  donem: string
  subeAd: string
  /** What took it: the scheduled run, its fallback, the server's start, or somebody by hand. */
  kaynak: string | null
  snapshotTarih: string | null
}
