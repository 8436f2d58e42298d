/** The server itself relies on these: they keep their names and are never deleted. */
export const SISTEM_AYARLARI: readonly string[] = ['tahsilat_kilit', 'randevu_sms_gonder']
export const sistemAyariMi = (ad: string) => SISTEM_AYARLARI.includes(ad)

/** The order in which a branch's settings are listed: by their characters' codes. */
export const ayarSirasi = (tanimlar: readonly { ad: string }[]) => tanimlar.map((t) => t.ad).sort()

/** Older values are numbers or words. */
export const acikMi = (deger: string | undefined) => deger === 'on' || deger === '1' || deger === 'true'
