/*
 * Builds the clinic's empty tables and fills a depo with demo records, both by handing the work to
 * the modules of the single features.
 */
import { rastgele } from '../rastgele'
import { duzeltmeDemo } from '../patient/duzeltme'
import type { Depo } from '../store'
import { denetimTablolari } from './denetim'
import { giderTablolari } from './gider'
import { gunSonuTablolari } from './gunSonu'
import { hedefTablolari } from './subeRakamlari'
import { htbAksiyonDemo, type HtbAksiyonKaydi } from './htbAksiyon'
import { malzemeTablolari } from './malzeme'
import { malzemeDemo } from './malzemeDemo'
import { paraDemo } from './paraDemo'
import { aramaDemo } from './randevuDemo'
import { raporDemo } from './raporDemo'
import { sikayetDemo, type SorunKaydi } from './sikayet'

/** The clinic workspace's own tables. */
export function clinicTablolari() {
  // On an equal key the later spread would replace the earlier table, so table names have to
  // differ between the groups.
  return {
    ...hedefTablolari(),
    htbAksiyonlar: [] as HtbAksiyonKaydi[],
    sorunBildirimleri: [] as SorunKaydi[],
    ...denetimTablolari(),
    ...malzemeTablolari(),
    ...giderTablolari(),
    ...gunSonuTablolari(),
  }
}

export function clinicDemo(depo: Depo) {
  // The fillers share one depo and run in this order, so a later one can find what earlier ones
  // stored.
  malzemeDemo(depo, rastgele(501))
  paraDemo(depo, rastgele(502))
  aramaDemo(depo)
  htbAksiyonDemo(depo)
  sikayetDemo(depo)
  duzeltmeDemo(depo)
  raporDemo(depo)
}
