/*
 * Checks how place names resolve to provinces, and how points are summed, ranked and shaded.
 */
import { expect, test } from 'vitest'
import { samplePoints } from '../widgets.fixture.ts'
import { provinceFillProps, provinceForKey, sumPointsByProvince } from './provinceValues.ts'

// 'constructor' would find an inherited member if the lookup used a plain object instead of a
// `Map`.
test.each([
  ['ARC', ['CABA', 'Capital Federal', 'Ciudad Autónoma de Buenos Aires']],
  ['ARB', ['Buenos Aires', 'Bs. As.', 'PBA']],
  ['ARV', ['Tierra del Fuego, Antártida e Islas del Atlántico Sur']],
  [undefined, ['AR-X', 'ARX', 'Buenos', 'constructor', undefined]],
])('the names that stand for the province %s', (code, keys) => {
  for (const key of keys) expect(provinceForKey(key)?.code).toBe(code)
})

test('points are summed by province, a loss ranks by its size, and unknown places do not affect the scale', () => {
  const keys = ['Córdoba', 'cordoba', 'Salta', 'SALTA', 'Jujuy', 'Chaco', 'Montevideo']
  const { top, maxMagnitude, unmatched } = sumPointsByProvince(
    samplePoints(keys, [100, 50, 70, null, null, -200, 9000]),
  )
  // Salta keeps 70 although its second point has no amount, and Jujuy, with no amount at all, is
  // left out.
  expect(top.map(({ province, valor, cantidad }) => [province.name, valor, cantidad])).toEqual([
    ['Chaco', -200, 47],
    ['Córdoba', 150, 31],
    ['Salta', 70, 59],
  ])
  expect(unmatched.map(({ clave }) => clave)).toEqual(['Montevideo'])
  // The scale's maximum is 200, so the opacity is 0.16 + 0.8 × 1. Were Montevideo's 9000 counted,
  // it would be about 0.18.
  expect(provinceFillProps(-200, maxMagnitude)).toEqual({ fill: 'var(--color-bad)', fillOpacity: expect.closeTo(0.96) })
  expect(provinceFillProps(0, 0).fillOpacity).toBe(0.16)
})
