/** Something on a grid of hours. Times are minutes of the day. */
export interface IzgaraOlayi {
  anahtar: string
  bas: number
  bit: number
  /** As it is read: "09:30" */
  saat: string
  ad: string
  alt?: string
  etiket?: string
  ipucu: string
  ton: 'warning' | 'success' | 'error' | 'info' | 'neutral'
  /** The candidate whose card it opens. */
  adayId?: number | null
}
export interface IzgaraSutunu {
  anahtar: string
  baslik: string
  olaylar: readonly IzgaraOlayi[]
  vurgulu?: boolean
}

/** Minutes of the day of a local yyyy-mm-dd HH:mm; nothing without a time. */
export function gunDakikasi(an: string | null | undefined): number | null {
  const [, saat, dakika] = /^.{10}[ T](\d{2}):(\d{2})/.exec(an ?? '') ?? []
  return saat ? Number(saat) * 60 + Number(dakika) : null
}

/** The hours that a grid draws: the usual ones, and further where something lies outside. */
export function saatAraligi(olaylar: readonly Pick<IzgaraOlayi, 'bas' | 'bit'>[], [ilk, son]: [number, number]) {
  const saat = (dakika: number) => Math.floor(dakika / 60)
  return {
    ilk: Math.max(0, Math.min(ilk, ...olaylar.map((o) => saat(o.bas)))),
    son: Math.min(23, Math.max(son, ...olaylar.map((o) => saat(o.bit)))),
  }
}

/**
 * Lays what overlaps side by side. Everything that hangs together by overlaps shares one number of lanes; a lane is free
 * again when its event has ended.
 */
export function seritlereDagit<T extends Pick<IzgaraOlayi, 'bas' | 'bit'>>(olaylar: readonly T[]) {
  const sonuc: { olay: T; serit: number; seritSayisi: number }[] = []
  let grup: typeof sonuc = []
  let aciklar: { serit: number; bit: number }[] = []
  const grubuKapat = () => {
    const seritSayisi = Math.max(...grup.map((y) => y.serit)) + 1
    for (const yer of grup) yer.seritSayisi = seritSayisi
    grup = []
  }
  for (const olay of [...olaylar].sort((a, b) => a.bas - b.bas || a.bit - b.bit)) {
    aciklar = aciklar.filter((acik) => acik.bit > olay.bas)
    if (!aciklar.length && grup.length) grubuKapat()
    let serit = 0
    while (aciklar.some((acik) => acik.serit === serit)) serit++
    aciklar.push({ serit, bit: olay.bit })
    const yer = { olay, serit, seritSayisi: 1 }
    grup.push(yer)
    sonuc.push(yer)
  }
  if (grup.length) grubuKapat()
  return sonuc
}
