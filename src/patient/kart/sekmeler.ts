/*
 * Decides which tabs of the patient card a role gets to see. `rolunSekmeleri` filters the full
 * list by the keys that `gizliler` returns and keeps the list's own order. The roles work as a
 * deny list, so a newly added tab shows for every role until its key is named in `gizliler`.
 */
import type { Component } from 'vue'
import { hekimTarafiMi, htbMi, onBuroMu } from '../../shared/oturum/roller'
import { istekle } from '../../shared/parca'

interface HastaSekmesi {
  key: string
  label: string
  component: Component
}

/** The tabs of the patient card in the order of its bar; each is fetched when it is first shown. */
export const hastaSekmeleri = [
  { key: 'bilgiler', label: 'Bilgiler', component: istekle(() => import('./HastaBilgileri.vue')) },
  {
    key: 'plan-ekle',
    label: 'Plan Ekle',
    component: istekle(() => import('../../treatment/plan/HastaTedaviPlanEkle.vue')),
  },
  { key: 'plan-onay', label: 'Plan', component: istekle(() => import('../../treatment/plan/HastaTedaviPlanOnay.vue')) },
  {
    key: 'onaylananlar',
    label: 'Onaylı Ted.',
    component: istekle(() => import('../../treatment/onayli/HastaOnaylananlar.vue')),
  },
  {
    key: 'tedavi-seans',
    label: 'Seanslar',
    component: istekle(() => import('../../treatment/seans/HastaTedaviSeans.vue')),
  },
  { key: 'odeme', label: 'Ödeme', component: istekle(() => import('../../payments/odeme/HastaOdeme.vue')) },
  {
    key: 'odeme-harici',
    label: 'Ödeme Har.',
    component: istekle(() => import('../../payments/harici/HastaOdemeHarici.vue')),
  },
  { key: 'randevu', label: 'Randevu', component: istekle(() => import('../randevu/HastaRandevu.vue')) },
  {
    key: 'implant',
    label: 'İmplant',
    component: istekle(() => import('../../treatment/implant/HastaImplantEslestir.vue')),
  },
  {
    key: 'multi-eslestir',
    label: 'Multi Unit Eşleştir',
    component: istekle(() => import('../../treatment/implant/HastaMultiEslestir.vue')),
  },
  { key: 'lab-olcu', label: 'Ölçü Gönder', component: istekle(() => import('../../lab/hasta/HastaLabOlcuGonder.vue')) },
  {
    key: 'gonderilen-olculer',
    label: 'Gönderilen Ölçüler',
    component: istekle(() => import('../../lab/hasta/HastaGonderilenOlculer.vue')),
  },
  { key: 'foto', label: 'Foto', component: istekle(() => import('./HastaFoto.vue')) },
  {
    key: 'htb-gorev',
    label: '📌 HTB Görev',
    component: istekle(() => import('../../followup/gorev/HastaHtbGorev.vue')),
  },
  {
    key: 'htb-anket',
    label: '🌿 Anket Süreci',
    component: istekle(() => import('../../followup/anket/HastaHtbAnket.vue')),
  },
  {
    key: 'htb-bildirim',
    label: '🔔 Bildirimler',
    component: istekle(() => import('../../followup/not/HastaHtbBildirim.vue')),
  },
] as const satisfies readonly HastaSekmesi[]

/**
 * A union of the literal keys and not plain `string`, because `as const` keeps the literals and
 * `satisfies` checks the shape without widening them. Renaming a tab's key therefore turns a stale
 * entry in `gizliler` into a type error.
 */
type HastaSekmeKey = (typeof hastaSekmeleri)[number]['key']

/**
 * The first check that matches decides alone; its list is not merged with those of later checks.
 */
function gizliler(rol: string): readonly HastaSekmeKey[] {
  // Returns before `ortak` comes into play, so this role keeps 'htb-gorev' and 'htb-bildirim' and
  // sees 14 of the 16 tabs.
  if (htbMi(rol)) return ['multi-eslestir', 'lab-olcu']
  const ortak = ['htb-gorev', 'htb-bildirim'] as const
  if (onBuroMu(rol)) return [...ortak, 'plan-ekle', 'multi-eslestir']
  // Hides 'plan-onay' and leaves 'plan-ekle', the reverse of the branch above.
  if (hekimTarafiMi(rol)) return [...ortak, 'plan-onay']
  return ortak
}

/** What a role's tab bar holds. */
export const rolunSekmeleri = (rol: string): readonly HastaSekmesi[] =>
  hastaSekmeleri.filter((sekme) => !gizliler(rol).includes(sekme.key))
