import { mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ref, type Component } from 'vue'
import { alan, bul, dinlen, sayfaMetni, tikla, yaz } from '../../test/ekran'
import AramaKutusu from './form/AramaKutusu.vue'
import GunGezgini from './form/GunGezgini.vue'
import CipCubugu from './liste/CipCubugu.vue'
import SekmeCubugu from './liste/SekmeCubugu.vue'
import AcilirKutu from './pencere/AcilirKutu.vue'
import BaseModal from './pencere/BaseModal.vue'
import { uzerineRenk } from './renk'

const kur = (template: string, veri: Record<string, unknown>) =>
  mount(
    {
      components: { AcilirKutu, AramaKutusu, BaseModal, CipCubugu, GunGezgini, SekmeCubugu },
      setup: () => veri,
      template,
    } as unknown as Component,
    { attachTo: document.body },
  )
const bas = async (key: string, hedef: Element = document.activeElement!) => {
  hedef.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  await dinlen()
}

describe('search while typing', () => {
  const cevaplar = new Map<string, (sonuc: string[] | Error) => void>()
  const secilen = vi.fn()
  const modal = ref(true)
  beforeEach(() => {
    cevaplar.clear()
    secilen.mockClear()
    modal.value = true
    kur(
      `<BaseModal v-model="modal" title="Seçim"><AramaKutusu etiket="Ara" :gecikme="0" :ara="ara" :anahtar="(s) => s"
        :secilince="(s) => s" @sec="secilen"><template #default="{ sonuc }">{{ sonuc }}</template></AramaKutusu></BaseModal>`,
      {
        modal,
        secilen,
        ara: (term: string) =>
          new Promise((coz, reddet) =>
            cevaplar.set(term, (sonuc) => (sonuc instanceof Error ? reddet(sonuc) : coz(sonuc))),
          ),
      },
    )
    alan('Ara').focus()
  })
  const cevapla = async (term: string, sonuc: string[] | Error) => {
    cevaplar.get(term)!(sonuc)
    await dinlen()
  }

  it('offers only what was found for the text that stands there', async () => {
    await yaz('Ara', 'al')
    await yaz('Ara', 'ali')
    await cevapla('al', ['Alev'])
    expect(sayfaMetni()).toContain('Aranıyor...')
    await cevapla('ali', ['Ali', 'Alihan'])
    expect(sayfaMetni()).toContain('Alihan')
    await yaz('Ara', 'aliy')
    expect(sayfaMetni()).not.toContain('Alihan')
    await cevapla('aliy', new Error('kopuk'))
    expect(sayfaMetni()).toContain('Arama yapılamadı')
    expect(sayfaMetni()).not.toContain('Sonuç bulunamadı')
  })

  it('is used by keys: round the list, Enter, and Escape for the list before the dialog', async () => {
    await yaz('Ara', 'al')
    await cevapla('al', ['Alev', 'Ali', 'Alp'])
    await bas('ArrowUp')
    await bas('Enter')
    expect(secilen).toHaveBeenCalledWith('Alp')
    expect(alan('Ara').value).toBe('Alp')
    // The chosen text is no new question.
    expect([...cevaplar.keys()]).toEqual(['al'])

    await yaz('Ara', 'ale')
    await cevapla('ale', ['Alev'])
    await bas('Escape')
    expect([modal.value, document.querySelector('[role=listbox]')]).toEqual([true, null])
    await bas('Escape')
    expect(modal.value).toBe(false)
  })
})

it('a hanging panel takes the focus and gives it back; a press beside it leaves the dialog open', async () => {
  const modal = ref(true)
  kur(
    `<BaseModal v-model="modal" title="Seçim"><AcilirKutu etiket="İşlemler" secince-kapan>
      <template #tetik="{ dugme }"><button v-bind="dugme">Aç</button></template><button>Sil</button></AcilirKutu></BaseModal>`,
    { modal },
  )
  const panel = () => document.querySelector('[role=dialog][aria-label="İşlemler"]')
  bul('Aç').focus()
  await tikla('Aç')
  expect(panel()?.contains(document.activeElement)).toBe(true)
  await bas('Escape')
  expect([panel(), document.activeElement, modal.value]).toEqual([null, bul('Aç'), true])

  await tikla('Aç')
  const perde = document.querySelector('.perde')!
  perde.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  ;(perde as HTMLElement).click()
  await dinlen()
  expect([panel(), modal.value]).toEqual([null, true])

  await tikla('Aç')
  await tikla('Sil')
  expect(panel()).toBeNull()
})

it('chips choose one, none or several', async () => {
  const [tip, subeler] = [ref<string | null>(null), ref([2])]
  kur(
    `<CipCubugu v-model="tip" etiket="Tip" :birakinca="null" :cipler="[{ deger: null, ad: 'Tümü', sayi: 5 }, { deger: 'M', ad: 'Muayene' }]" />
     <CipCubugu v-model:secilenler="subeler" etiket="Şube" :cipler="[{ deger: 1, ad: 'KDK' }, { deger: 2, ad: 'BŞK' }]" />`,
    { tip, subeler },
  )
  await tikla('Muayene')
  expect([tip.value, bul('Muayene').getAttribute('aria-pressed')]).toEqual(['M', 'true'])
  await tikla('Muayene')
  expect([tip.value, bul('Tümü 5').getAttribute('aria-pressed')]).toEqual([null, 'true'])
  await tikla('KDK')
  await tikla('BŞK')
  expect(subeler.value).toEqual([1])
})

it('tabs are one stop of the Tab key, and a locked one only tells', async () => {
  const [sekme, kilitli] = [ref('a'), vi.fn()]
  kur(`<SekmeCubugu v-model="sekme" etiket="Kart" :sekmeler="sekmeler" @kilitli="kilitli" />`, {
    sekme,
    kilitli,
    sekmeler: [
      { deger: 'a', ad: 'Bilgiler' },
      { deger: 'b', ad: 'Plan', kilitli: true },
      { deger: 'c', ad: 'Foto', sayi: 3 },
    ],
  })
  bul('Bilgiler').focus()
  await bas('ArrowLeft')
  expect(document.activeElement).toBe(bul('Foto 3'))
  await tikla('Plan')
  expect([sekme.value, kilitli.mock.calls.length]).toEqual(['a', 1])
  await tikla('Foto 3')
  expect([...document.querySelectorAll<HTMLElement>('[role=tab]')].map((el) => el.tabIndex)).toEqual([-1, -1, 0])
})

describe('day stepper', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-31T10:00') }))

  it.each([
    ['gun', '2026-03-01', '2026-02-28', '2026-03-31'],
    ['hafta', '2026-03-02', '2026-02-23', '2026-03-30'],
    ['ay', '2026-03-31', '2026-02-01', '2026-03-01'],
  ])('steps by %s from %s', async (birim, ilk, onceki, simdi) => {
    const gun = ref(ilk)
    kur(`<GunGezgini v-model="gun" :birim="birim" yazili />`, { gun, birim })
    await tikla('Önceki')
    expect(gun.value).toBe(onceki)
    await tikla('Bugün')
    expect(gun.value).toBe(simdi)
  })

  it('goes no further than its limit, and off years that are half typed', async () => {
    const gun = ref('2026-03-30')
    kur(`<GunGezgini v-model="gun" en-cok="2026-03-31" />`, { gun })
    await tikla('Sonraki gün')
    await tikla('Sonraki gün')
    expect(gun.value).toBe('2026-03-31')
    for (const yarim of ['0002-03-10', '2026-04-10', '']) await yaz('Tarih', yarim)
    expect(gun.value).toBe('2026-03-31')
    await yaz('Tarih', '2026-03-10')
    expect(gun.value).toBe('2026-03-10')
  })
})

it('writes on a colour so that it can be read', () =>
  expect(['#f59e0b', '#fff', '#15803d', '#1d5fa8'].map(uzerineRenk)).toEqual([
    '#000000',
    '#000000',
    '#ffffff',
    '#ffffff',
  ]))
