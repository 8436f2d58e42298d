import { describe, expect, it } from 'vitest'
import { buyukHarf, cepOku, guvenliAdres, harfSayisi, htmlKacis, icerir, sohbetAdresi, trSirala } from './metin'

it.each(['0532 555 01 02', '+90 532 555 01 02', '5325550102'])('opens a chat with %s', (telefon) =>
  expect(sohbetAdresi(telefon)).toBe('https://wa.me/905325550102'),
)

it.each([
  ['0535 111 22 34', '05351112234'],
  ['+90 (535) 111-22-34', '05351112234'],
  ['0090 535 111 22 34', '05351112234'],
  ['535 111 22 34', '535 111 22 34'],
  ['+90 535 111 22 345', '+90 535 111 22 345'],
  ['0055 11 9111 2234', '0055 11 9111 2234'],
])('takes "%s" for %s', (yazilan, numara) => expect(cepOku(yazilan)).toBe(numara))

it('writes names in Turkish capitals', () => expect(buyukHarf('ılgın inci')).toBe('ILGIN İNCİ'))

describe('text filter', () => {
  it.each([
    ['IŞIL İNCİ', 'ışıl'],
    ['IŞIL İNCİ', 'işil i'],
    ['IŞIL İNCİ', 'INCI'],
    ['Çağrı', ' ÇAĞRI '],
    ['Ilgın', 'ilgin'],
    ['Ali\n05321234567', '0532 123 4'],
    ['i̇rem', 'İREM'],
    [1611, '61'],
  ])('%s holds "%s"', (metin, aranan) => expect(icerir(metin, aranan)).toBe(true))
  it('tells other letters apart', () => {
    expect(icerir('Çağrı', 'cagri')).toBe(false)
    expect(icerir(null, 'a')).toBe(false)
  })
})

it('follows the Turkish alphabet', () =>
  expect(['Zeki', 'İpek', 'Şule', 'Ilgın', 'Çağrı', 'Cem', 'Sedat'].sort(trSirala)).toEqual([
    'Cem',
    'Çağrı',
    'Ilgın',
    'İpek',
    'Sedat',
    'Şule',
    'Zeki',
  ]))

it.each([
  ['https://ornek.example/a', true],
  ['tel:05321234567', true],
  ['/klinik/hasta/1001', true],
  ['javascript:alert(1)', false],
  [' java\nscript:alert(1)', false],
  ['data:text/html,x', false],
  ['', false],
])('an address like %o may be opened: %s', (adres, izinli) =>
  expect(guvenliAdres(adres)).toBe(izinli ? adres : undefined),
)

it('counts letters of any alphabet and escapes markup', () => {
  expect([harfSayisi('12 . şğ-İ'), harfSayisi('Ωж')]).toEqual([3, 2])
  expect(htmlKacis(`<a href="x">'&'</a>`)).toBe('&lt;a href=&quot;x&quot;&gt;&#39;&amp;&#39;&lt;/a&gt;')
})
