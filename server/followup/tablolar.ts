/*
 * Supplies the follow-up unit's tables, typed but empty, and separately fills a store with demo
 * records by calling the topics' demo functions one after another on that one store.
 */
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { anketDemo } from './anketDemo'
import type { AnketMesajKaydi } from './anketKaydi'
import { bitimDemo } from './bitimDemo'
import type { BitimAyKaydi, BitimKaydi } from './bitimKaydi'
import { cekilenDemo } from './cekilen'
import { degerlendirmeDemo } from './degerlendirme'
import { gorevDemo, type GorevKaydi } from './gorev'
import { kesinDemo } from './kesinDemo'
import { notDemo } from './notDemo'
import { onayliDemo } from './onayliDemo'

/**
 * New arrays on every call, so two results never share rows; the casts give the row types that a
 * bare `[]` can't tell.
 */
export function followupTablolari() {
  return {
    bitimler: [] as BitimKaydi[],
    bitimAylari: [] as BitimAyKaydi[],
    /** Branches whose doctors can neither give nor move promises. */
    bitimKilitliSubeIdler: [] as number[],
    anketMesajlari: [] as AnketMesajKaydi[],
    htbGorevler: [] as GorevKaydi[],
    /** To whom a branch's notes for its clinic supervisors go. */
    subeKlinikSorumlulari: [] as { id: number; subeId: number; kullaniciId: number }[],
  }
}

/**
 * Only `anketDemo` draws on `r`.
 */
export function followupDemo(depo: Depo, r: Rastgele) {
  bitimDemo(depo)
  anketDemo(depo, r)
  degerlendirmeDemo(depo)
  gorevDemo(depo)
  notDemo(depo)
  onayliDemo(depo)
  cekilenDemo(depo)
  kesinDemo(depo)
}
