import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { defineComponent, h, KeepAlive, ref } from 'vue'
import { tikla } from '../../../test/ekran'
import MicTextarea from './MicTextarea.vue'

class Taniyici {
  static son: Taniyici
  acik = false
  onend = () => {}
  onresult: (olay: object) => void = () => {}
  constructor() {
    Taniyici.son = this
  }
  start() {
    this.acik = true
  }
  /** The browser ends by itself after a silence, too. */
  stop() {
    this.acik = false
    this.onend()
  }
  soyle(transcript: string) {
    this.onresult({ resultIndex: 0, results: [Object.assign([{ transcript }], { isFinal: true })] })
  }
}
afterEach(() => void vi.unstubAllGlobals())

it('appends what is said, goes on after a silence, and ends when the box is out of sight', async () => {
  vi.stubGlobal('SpeechRecognition', Taniyici)
  const metin = ref('')
  const gorunur = ref(true)
  const kutu = () =>
    h(MicTextarea, { modelValue: metin.value, 'onUpdate:modelValue': (m: string) => (metin.value = m) })
  mount(defineComponent({ render: () => h(KeepAlive, () => (gorunur.value ? kutu() : undefined)) }), {
    attachTo: document.body,
  })
  await tikla('Sesle yaz')
  Taniyici.son.soyle('diş ağrısı')
  await tikla('Kaydı durdur')
  await tikla('Sesle yaz')
  Taniyici.son.soyle(' var ')
  expect(metin.value).toBe('diş ağrısı var')
  Taniyici.son.stop()
  expect(Taniyici.son.acik).toBe(true)

  gorunur.value = false
  await vi.waitFor(() => expect(Taniyici.son.acik).toBe(false))
})

it('listens for one box at a time', async () => {
  vi.stubGlobal('SpeechRecognition', Taniyici)
  const metinler = ref(['', ''])
  const kutu = (i: number) =>
    h(MicTextarea, { modelValue: metinler.value[i], 'onUpdate:modelValue': (m: string) => (metinler.value[i] = m) })
  mount(() => [kutu(0), kutu(1)], { attachTo: document.body })
  const [ilk, ikinci] = [...document.querySelectorAll('button')].slice(-2)
  ilk.click()
  const birinciTaniyici = Taniyici.son
  ikinci.click()
  expect(birinciTaniyici.acik).toBe(false)
  Taniyici.son.soyle('ikinci kutu')
  expect(metinler.value).toEqual(['', 'ikinci kutu'])
})
