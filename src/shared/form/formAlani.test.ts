import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { defineComponent, reactive, useTemplateRef } from 'vue'
import { alan, dinlen, sayfaMetni, tikla, yaz } from '../../../test/ekran'
import { useMesgul } from '../islem'
import { useAlert } from '../pencere/useAlert'
import FormAlani from './FormAlani.vue'
import MicTextarea from './MicTextarea.vue'
import { useFormHatalari } from './useFormHatalari'

const Form = defineComponent({
  components: { FormAlani, MicTextarea },
  setup() {
    const kok = useTemplateRef<HTMLElement>('kok')
    const form = reactive({ tarih: '2026-06-15', tutar: '' as number | '', tip: 0, neden: '' })
    const { hatalar, denetle } = useFormHatalari(kok, () => form)
    const { mesgul, calistir } = useMesgul()
    const kaydet = () =>
      calistir(async () =>
        denetle({
          tutar: !form.tutar && 'Miktar giriniz',
          tip: !form.tip && 'Tip seçiniz',
          neden: form.neden.length < 5 && 'Neden yazınız',
        }),
      )
    return { form, hatalar, kaydet, mesgul }
  },
  template: `<form ref="kok" @submit.prevent="kaydet"><fieldset :disabled="mesgul">
    <FormAlani v-slot="{ alan }" etiket="Tarih"><input v-bind="alan" v-model="form.tarih" type="date" /></FormAlani>
    <FormAlani v-slot="{ alan }" etiket="Tutar" ipucu="Kuruşsuz" zorunlu :hata="hatalar.tutar">
      <input v-bind="alan" v-model="form.tutar" type="number" /></FormAlani>
    <FormAlani etiket="Tip" grup :hata="hatalar.tip"><button type="button" @click="form.tip = 1">Nakit</button></FormAlani>
    <FormAlani v-slot="{ alan }" etiket="Neden" :hata="hatalar.neden"><MicTextarea v-bind="alan" v-model="form.neden" /></FormAlani>
    <button>Kaydet</button></fieldset></form>`,
})

const odakta = () => document.activeElement

it('marks every wrong field, goes to the first one and forgets a fault with its field', async () => {
  mount(Form, { attachTo: document.body })
  const kaydet = async () => {
    document.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }))
    await dinlen()
  }
  await kaydet()
  expect(odakta()).toBe(alan('Tutar'))
  expect(alan('Tutar').getAttribute('aria-invalid')).toBe('true')
  const aciklama = alan('Tutar').getAttribute('aria-describedby')!.split(' ')
  expect(aciklama.map((id) => document.getElementById(id)?.textContent)).toEqual(['Miktar giriniz', 'Kuruşsuz'])
  expect(useAlert().toast.value?.msg).toBe('Miktar giriniz')
  expect(alan('Tarih').getAttribute('aria-invalid')).toBe('false')

  await yaz('Tutar', '5')
  expect(alan('Tutar').getAttribute('aria-invalid')).toBe('false')
  expect(sayfaMetni()).toContain('Tip seçiniz')
  await kaydet()
  expect(odakta()?.textContent).toBe('Nakit')

  await tikla('Nakit')
  await kaydet()
  expect(odakta()).toBe(alan('Neden'))
  await yaz('Neden', 'gecikti')
  await kaydet()
  expect(document.querySelector('[aria-invalid=true], [data-hatali]')).toBeNull()
})

it('names a set of buttons as a group', () => {
  const w = mount(FormAlani, { props: { etiket: 'Kanal', grup: true }, slots: { default: '<button>SMS</button>' } })
  const kutu = w.get('[role=group]')
  expect(w.get(`[id="${kutu.attributes('aria-labelledby')}"]`).text()).toBe('Kanal')
  expect(w.find('label').exists()).toBe(false)
})
