import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import GunAlani from './GunAlani.vue'

it('keeps the day while another is half typed, and shows it again when the typing stops there', async () => {
  const w = mount(GunAlani, { props: { modelValue: '2026-06-15' } })
  const alan = w.get('input')
  for (const yazilan of ['', '0002-06-05', '0020-06-05', '2026-06-05']) await alan.setValue(yazilan)
  expect(w.emitted('update:modelValue')).toEqual([['2026-06-05']])
  alan.element.value = ''
  await alan.trigger('blur')
  expect(alan.element.value).toBe('2026-06-05')
})

it('takes a typed day also where the browser tells of it only after the field was left', async () => {
  const w = mount(GunAlani, { props: { modelValue: '2026-06-15' } })
  const alan = w.get('input')
  alan.element.value = '2026-06-05'
  await alan.trigger('blur')
  await alan.trigger('change')
  expect([w.emitted('update:modelValue'), alan.element.value]).toEqual([[['2026-06-05']], '2026-06-05'])
})

it('takes no day beyond its limits, as one is while last December is typed in January', async () => {
  const w = mount(GunAlani, { props: { modelValue: '2027-01-01' }, attrs: { max: '2027-01-04' } })
  for (const yazilan of ['2027-12-01', '0202-12-01', '2026-12-01']) await w.get('input').setValue(yazilan)
  expect(w.emitted('update:modelValue')).toEqual([['2026-12-01']])
})

it('takes the last day allowed when the field is left with a later one', async () => {
  const w = mount(GunAlani, { props: { modelValue: '2026-12-01' }, attrs: { max: '2026-12-29' } })
  const alan = w.get('input')
  for (const yazilan of ['2026-12-03', '2026-12-31']) await alan.setValue(yazilan)
  await alan.trigger('blur')
  expect(w.emitted('update:modelValue')).toEqual([['2026-12-03'], ['2026-12-29']])
})
