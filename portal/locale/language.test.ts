/*
 * Checks how the language of the page is chosen, how texts are filled in and how greetings depend
 * on the hour. The tests of the choice load a new copy of the language module for each case,
 * because it reads the storage and the browser while loading. The other tests use the copy
 * imported here and mostly pass their language explicitly.
 */
import { expect, test, vi } from 'vitest'
import { greeting } from './language.ts'
import { defineTexts, textsIn, translate } from './translate.ts'

/** Imports the language module as a newly loaded page does. */
async function openPage(browser: string, stored?: string) {
  const storage = new Map(stored ? [['brivok.idioma', stored]] : [])
  vi.stubGlobal('navigator', { language: browser })
  // Without `bind`, the Map's methods would run with the stub as `this` and throw.
  vi.stubGlobal('localStorage', { getItem: storage.get.bind(storage), setItem: storage.set.bind(storage) })
  // Without the reset, the import below would return the copy already loaded, with the language of
  // an earlier case. Both stubs must be in place before it.
  vi.resetModules()
  return { storage, ...(await import('./language.ts')) }
}

// "EN" does not count as stored, because codes are compared exactly, so the browser's "pt" wins.
// French is not offered and falls back to "es". A region with "es" leaves the browser's language.
test.each([
  { browser: 'pt-PT', stored: 'en', region: 'pt', shown: 'en' },
  { browser: 'pt-PT', stored: 'EN', region: undefined, shown: 'pt' },
  { browser: 'fr-FR', stored: undefined, region: undefined, shown: 'es' },
  { browser: 'en-GB', stored: undefined, region: 'es', shown: 'en' },
  { browser: 'pt-BR', stored: undefined, region: 'en', shown: 'en' },
])('browser $browser, stored $stored, region $region: $shown', async ({ browser, stored, region, shown }) => {
  const page = await openPage(browser, stored)
  page.adoptLanguage(region)
  expect(page.getLanguage()).toBe(shown)
  expect(page.storage.get('brivok.idioma')).toBe(stored)
})

test('the language of a region ends with its company, and the previous language is back', async () => {
  const page = await openPage('en-US')
  // Only "pt" switches the language. The `undefined` after it goes back to the browser's "en", and
  // "es" changes nothing.
  const adopted = ['es', 'pt', 'pt', undefined, 'es'].map((region) => {
    page.adoptLanguage(region)
    return page.getLanguage()
  })
  expect(adopted).toEqual(['en', 'pt', 'pt', 'en', 'en'])
})

test("the user's choice is stored, and the region does not change it", async () => {
  const page = await openPage('en-US')
  // The choice must differ from the browser's "en", since setting the current language again
  // returns before storing.
  page.setLanguage('es')
  page.adoptLanguage('pt')
  expect([page.getLanguage(), page.storage.get('brivok.idioma')]).toEqual(['es', 'es'])
})

test('values are inserted unchanged, and a key without a text is shown itself', () => {
  const area = defineTexts({
    own: { 'x.saldo': ['{a} debe {b}', '{a} owes {b}', '{a} deve {b}'] },
    phrases: { Mes: 'Mês' },
  })
  const t = textsIn('pt', area)
  // The inserted "{b}" is not filled in again, and "$&" does not turn into the matched text, as it
  // would in a replacement string.
  expect(t('x.saldo', { a: '{b}', b: '$& 5' })).toBe('{b} deve $& 5')
  expect(t('x.saldo', { a: undefined as never, b: Number.NaN })).toBe('— deve —')
  expect([t.pair('Mes', 'Month'), translate('x.nada')]).toEqual(['Mês', 'x.nada'])
})

test('a word agrees with its number, even if the number is already formatted', () => {
  const area = defineTexts({
    own: {
      'x.pagos': [
        '{n} {n|pago|pagos} de {total}',
        '{n} {n|payment|payments} of {total}',
        '{n} {n|pagamento|pagamentos} de {total}',
      ],
    },
  })
  const t = textsIn('en', area)
  expect([1, '1', 0, '1.001', 21].map((n) => t('x.pagos', { n, total: 1 }))).toEqual([
    '1 payment of 1',
    '1 payment of 1',
    '0 payments of 1',
    '1.001 payments of 1',
    '21 payments of 1',
  ])
})

test('in Portuguese the evening greeting starts earlier', () => {
  // Months count from 0, so 5 is June. At 18:30 it is still afternoon in Spanish, where evening
  // starts at 20, but not in Portuguese, where it starts at 18.
  vi.setSystemTime(new Date(2026, 5, 18, 18, 30))
  expect([greeting('  maría JOSÉ '), greeting('', 'pt')]).toEqual(['Buenas tardes, María', 'Boa noite'])
  vi.useRealTimers()
})
