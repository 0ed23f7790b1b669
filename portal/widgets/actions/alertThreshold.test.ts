import { expect, test } from 'vitest'
import { formatThreshold, parseThreshold, suggestThreshold } from './alertThreshold.ts'

test.each([
  [{ metrica: 'cantidad', umbral: { peor: 'alto', alerta: 10, atencion: 5 } }, 'mayor', 9],
  [{ metrica: 'cantidad', umbral: { peor: 'bajo', alerta: 10 } }, 'menor', 11],
  [{ umbral: { peor: 'bajo', atencion: 12.5 } }, 'menor', 12.5],
  [{ metrica: 'cantidad' }, 'mayor', 0],
])('%j suggests %s than %d', (source, cuando, valor) => {
  expect(suggestThreshold(source)).toEqual({ cuando, valor })
})

test.each([
  ['1.234,5', 'es-AR', 1234.5],
  ['12.5', 'es-MX', 12.5],
  ['12,000', 'es-MX', 12_000],
  ['-300', 'es-AR', -300],
  ['1,2,3', 'es-AR', undefined],
  ['0,125', 'es-AR', 0.125],
  ['', 'es-AR', 0],
])('"%s" typed in %s is parsed as %s', (text, locale, value) => {
  expect(parseThreshold(text, locale)).toBe(value)
})

test.each(['es-AR', 'es-MX', 'pt-BR'])('a suggested value is parsed back unchanged in %s', (locale) => {
  for (const value of [12.5, 12.345, 1_500_000]) {
    expect(parseThreshold(formatThreshold(value, locale), locale)).toBe(value)
  }
})
