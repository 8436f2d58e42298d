import { flushPromises, mount } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { bul, sayfaMetni } from '../../../test/ekran'
import { useMesgul } from '../islem'
import AppAlert from './AppAlert.vue'
import BaseModal from './BaseModal.vue'
import { useAlert } from './useAlert'

const escape = async () => {
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await nextTick()
}
const perde = () => document.querySelector<HTMLElement>('.perde')!

it('asks one question at a time: the replaced one is answered no, Escape answers only where it says so', async () => {
  mount(AppAlert)
  const { showConfirm, showInfo } = useAlert()
  const ilk = showConfirm({ message: '<b>Silinsin mi?</b>' })
  await nextTick()
  expect(sayfaMetni()).toContain('Onay<b>Silinsin mi?</b>')
  await escape()
  expect(bul('Vazgec').isConnected).toBe(true)

  const ikinci = showInfo({ message: 'Bilgi metni' })
  expect(await ilk).toBe(false)
  await nextTick()
  expect(sayfaMetni()).not.toContain('Vazgec')
  bul('Tamam').click()
  expect(await ikinci).toBe(true)

  const ucuncu = showConfirm({ escapeHayir: true })
  await nextTick()
  await escape()
  expect(await ucuncu).toBe(false)
})

it('shows each toast for three seconds from its own start, a long one until it can be read, and a repeated one once', () => {
  vi.useFakeTimers()
  const { showToast, toastlar } = useAlert()
  const gorunen = () => toastlar.value.map((t) => t.msg)
  showToast('bir')
  vi.advanceTimersByTime(1000)
  showToast('iki', 'error')
  expect(gorunen()).toEqual(['bir', 'iki'])
  vi.advanceTimersByTime(1000)
  showToast('bir')
  vi.advanceTimersByTime(2000)
  expect(gorunen()).toEqual(['bir'])
  vi.advanceTimersByTime(1000)
  expect(gorunen()).toEqual([])

  const uzun = 'Bu arada değişen kayıt. '.repeat(10)
  showToast(uzun, 'warning')
  vi.advanceTimersByTime(10_000)
  expect(gorunen()).toEqual([uzun])
  vi.advanceTimersByTime(5000)
  expect(gorunen()).toEqual([])
})

it('closes only the topmost dialog on Escape and gives the focus back', async () => {
  const alt = ref(false)
  const ust = ref(false)
  const modal = (durum: typeof alt, title: string, icerik: string) =>
    h(
      BaseModal,
      { modelValue: durum.value, title, 'onUpdate:modelValue': (v: boolean) => (durum.value = v) },
      { default: () => h('button', icerik) },
    )
  mount(
    defineComponent({ render: () => [h('button', 'Açan'), modal(alt, 'Alttaki', 'a'), modal(ust, 'Üstteki', 'ü')] }),
    {
      attachTo: document.body,
    },
  )
  bul('Açan').focus()
  alt.value = true
  await nextTick()
  await nextTick()
  ust.value = true
  await nextTick()
  await nextTick()
  expect(document.activeElement?.closest('[role=dialog]')?.textContent).toContain('Üstteki')
  await escape()
  expect([alt.value, ust.value]).toEqual([true, false])
  await escape()
  expect(alt.value).toBe(false)
  expect(document.activeElement?.textContent).toBe('Açan')

  // The lower one may be done first: what was opened over it keeps the focus, and gives it back in its place.
  for (const pencere of [alt, ust]) {
    pencere.value = true
    await nextTick()
    await nextTick()
  }
  alt.value = false
  await nextTick()
  expect(document.activeElement?.closest('[role=dialog]')?.textContent).toContain('Üstteki')
  await escape()
  expect(document.activeElement?.textContent).toBe('Açan')
})

it('gives the focus back to the button that asked, once that button is free again', async () => {
  const { mesgul, calistir } = useMesgul()
  const sil = () => calistir(() => useAlert().showConfirm({ type: 'danger', confirmText: 'Evet' }))
  mount(
    { render: () => [h('button', { disabled: mesgul.value, onClick: sil }, 'Sil'), h(AppAlert)] },
    { attachTo: document.body },
  )
  const dugme = bul<HTMLButtonElement>('Sil')
  dugme.focus()
  dugme.click()
  await flushPromises()
  expect(document.activeElement?.textContent?.trim()).toBe('Vazgec')
  // As a browser does with a focused control that gets disabled.
  dugme.blur()
  bul('Evet').click()
  await flushPromises()
  expect(document.activeElement).toBe(dugme)
})

it('goes on with what follows where the record that was asked about is gone', async () => {
  const kayitlar = ref(['bir', 'iki'])
  const sil = async (kayit: string) => {
    await useAlert().showConfirm({ message: 'Silinsin mi?' })
    kayitlar.value = kayitlar.value.filter((k) => k !== kayit)
  }
  mount(
    { render: () => [...kayitlar.value.map((k) => h('button', { key: k, onClick: () => sil(k) }, k)), h(AppAlert)] },
    { attachTo: document.body },
  )
  bul('bir').focus()
  bul('bir').click()
  await flushPromises()
  kayitlar.value = ['iki']
  await nextTick()
  bul('Tamam').click()
  await flushPromises()
  expect(document.activeElement?.textContent).toBe('iki')
})

describe('a list whose rows leave once they are done', () => {
  const kayitlar = ref(['bir', 'iki', 'üç'])
  const bitenler: string[] = []
  const { mesgul, calistir } = useMesgul()
  const bitir = (kayit: string) =>
    calistir(async () => {
      bitenler.push(kayit)
      // The list is read anew after the change.
      setTimeout(() => (kayitlar.value = kayitlar.value.filter((k) => k !== kayit)))
    })
  const dugme = (ad: string, kayit: string, sinif = 'btn') =>
    h('button', { class: sinif, disabled: mesgul.value, 'data-kayit': kayit, onClick: () => bitir(kayit) }, ad)
  const odakta = () => (document.activeElement as HTMLElement).dataset.kayit
  const bas = (secenek: KeyboardEventInit = {}) => {
    const el = document.activeElement!
    // What a browser does with Enter on a button.
    if (el.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true, ...secenek })))
      (el as HTMLElement).click()
  }
  const sonra = () => vi.waitFor(() => expect(kayitlar.value).not.toContain(bitenler.at(-1))).then(flushPromises)

  it('takes the keyboard to the next row’s like button, which a key held down or pressed twice does not press', async () => {
    mount(
      {
        render: () =>
          h(
            'ul',
            kayitlar.value.map((k) => h('li', { key: k }, [dugme('Not', k), dugme('Bitir', k)])),
          ),
      },
      { attachTo: document.body },
    )
    document.querySelectorAll('button')[3].focus()
    bas()
    await sonra()
    expect([odakta(), document.activeElement?.textContent]).toEqual(['üç', 'Bitir'])
    bas({ repeat: true })
    bas()
    expect(bitenler).toEqual(['iki'])

    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }))
    bas()
    await sonra()
    expect([bitenler, odakta()]).toEqual([['iki', 'üç'], 'bir'])
  })

  it('takes it from a name that leaves to the next one, not to a namesake', async () => {
    kayitlar.value = ['Ayşe', 'Can', 'Ece', 'Ayşe 2']
    mount(
      {
        render: () =>
          h(
            'ul',
            kayitlar.value.map((k) => h('li', { key: k }, dugme(k.split(' ')[0], k, 'font-semibold'))),
          ),
      },
      { attachTo: document.body },
    )
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }))
    document.querySelector('button')!.focus()
    bas()
    await sonra()
    expect(odakta()).toBe('Can')
  })

  it('takes it to the same column where the next row’s button has another name', async () => {
    kayitlar.value = ['bir', 'iki']
    const hucreler = (k: string) => [h('td', dugme('Not', k)), h('td', dugme(`${k} bitir`, k))]
    mount(
      {
        // A long list has a body for each row.
        render: () =>
          h(
            'table',
            kayitlar.value.map((k) => h('tbody', { key: k }, h('tr', hucreler(k)))),
          ),
      },
      { attachTo: document.body },
    )
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }))
    bul('bir bitir').focus()
    bas()
    await sonra()
    expect(document.activeElement?.textContent).toBe('iki bitir')
  })

  it('takes it back to the ticked rows from the bar below the list, which goes with their ticks', async () => {
    kayitlar.value = ['bir', 'iki', 'üç', 'işaretliler']
    const satir = (k: string) =>
      h('tr', [
        h('td', h('input', { type: 'checkbox', checked: k === 'iki', 'data-kayit': `${k} seç` })),
        h('td', dugme('Not', k)),
      ])
    mount(
      {
        render: () => [
          h('table', h('tbody', ['bir', 'iki', 'üç'].map(satir))),
          kayitlar.value.includes('işaretliler') && dugme('Gönder', 'işaretliler'),
        ],
      },
      { attachTo: document.body },
    )
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }))
    bul('Gönder').focus()
    bas()
    await sonra()
    expect(odakta()).toBe('iki seç')
  })
})

it('stays open while saving, and closes by the backdrop only for a press that began there', async () => {
  const w = mount(BaseModal, { props: { modelValue: true, title: 'X', saving: true } })
  perde().click()
  await escape()
  bul('Kapat').click()
  expect(w.emitted()).toEqual({})

  await w.setProps({ saving: false, persistent: true })
  perde().click()
  expect(w.emitted()).toEqual({})
  await w.setProps({ persistent: false })
  document.querySelector('[role=dialog]')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  perde().click()
  expect(w.emitted()).toEqual({})
  perde().click()
  expect(Object.keys(w.emitted())).toEqual(['update:modelValue', 'close'])
})

/** A press of the mouse; `detail` 2 is the second one of a double click. */
async function fareyleBas(el: HTMLElement, detail: number) {
  for (const ad of ['mousedown', 'click'])
    el.dispatchEvent(new MouseEvent(ad, { detail, bubbles: true, cancelable: true }))
  await nextTick()
}

it('takes a double click that opens or closes a dialog for one press', async () => {
  const acik = ref(false)
  const basilan = vi.fn()
  const ekran = () => [
    h('button', { onClick: basilan }, 'Alttaki düğme'),
    h(BaseModal, { modelValue: acik.value, 'onUpdate:modelValue': (v: boolean) => (acik.value = v) }),
  ]
  mount(ekran, { attachTo: document.body })
  await fareyleBas(bul('Alttaki düğme'), 1)
  acik.value = true
  await nextTick()
  await fareyleBas(perde(), 2)
  expect(acik.value).toBe(true)
  await fareyleBas(bul('Kapat'), 1)
  expect(acik.value).toBe(false)
  await fareyleBas(bul('Alttaki düğme'), 2)
  expect(basilan).toHaveBeenCalledTimes(1)
  await fareyleBas(bul('Alttaki düğme'), 1)
  await fareyleBas(bul('Alttaki düğme'), 2)
  expect(basilan).toHaveBeenCalledTimes(3)
})

it('a double click on a row that then leaves its list spares the row that takes its place', async () => {
  const satirlar = ref(['Ada', 'Can', 'Ece'])
  const bitir = (ad: string) => (satirlar.value = satirlar.value.filter((s) => s !== ad))
  const ekran = () =>
    h(
      'ul',
      satirlar.value.map((ad) => h('li', { key: ad }, h('button', { onClick: () => bitir(ad) }, `${ad} bitir`))),
    )
  mount(ekran, { attachTo: document.body })
  await fareyleBas(bul('Ada bitir'), 1)
  await fareyleBas(bul('Can bitir'), 2)
  expect(satirlar.value).toEqual(['Can', 'Ece'])
  await fareyleBas(bul('Can bitir'), 1)
  expect(satirlar.value).toEqual(['Ece'])
})

it('sends a change once for a double click, though the first half has been answered', async () => {
  const { calistir } = useMesgul()
  const gonder = vi.fn(async () => {})
  mount(() => h('button', { onClick: () => calistir(gonder) }, 'Başla'), { attachTo: document.body })
  for (const [basis, gonderilen] of [
    [1, 1],
    [2, 1],
    [1, 2],
  ]) {
    await fareyleBas(bul('Başla'), basis)
    await flushPromises()
    expect(gonder).toHaveBeenCalledTimes(gonderilen)
  }
})

it('takes Enter pressed twice for one press, but not after a blank or a pasted text', async () => {
  const { calistir } = useMesgul()
  const gonder = vi.fn(async () => {})
  const w = mount(
    { render: () => h('input', { onKeydown: (e: KeyboardEvent) => e.key === 'Enter' && calistir(gonder) }) },
    { attachTo: document.body },
  )
  const gidenler: number[] = []
  for (const key of ['a', ' ', 'Enter', 'Enter', 'yapıştır', 'Enter']) {
    if (key !== 'yapıştır') await w.trigger('keydown', { key })
    if (key !== 'Enter') await w.trigger('input')
    await new Promise((coz) => setTimeout(coz))
    gidenler.push(gonder.mock.calls.length)
  }
  expect(gidenler).toEqual([0, 0, 1, 1, 1, 2])
})

it('begins in the first field of a form, but not in one behind other choices', async () => {
  const ac = async (icerik: string[]) => {
    const pencere = mount(BaseModal, {
      props: { modelValue: true },
      slots: { default: () => icerik.map((ad) => h(ad)) },
    })
    await nextTick()
    const odak = document.activeElement?.tagName
    pencere.unmount()
    return odak
  }
  expect(await ac(['select', 'button'])).toBe('SELECT')
  expect(await ac(['button', 'input'])).toBe('DIV')
})
