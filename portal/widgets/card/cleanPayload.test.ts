import { expect, test } from 'vitest'
import { cleanPayload } from './cleanPayload.ts'

const row = { clave: 'Quilmes', valor: 5 }

test('only invalid rows are removed, and a list without a valid row does not become an empty one', () => {
  expect(cleanPayload({ puntos: [null, row, 7], valores: [1, null], filas: [null] })).toEqual({
    puntos: [row],
    valores: [1, null],
    filas: [null],
  })
  expect(cleanPayload({ visualizacion: { filas: [row, null] } })).toEqual({ visualizacion: { filas: [row] } })
  const sound = { puntos: [row], claves: ['a'] }
  expect(cleanPayload(sound)).toBe(sound)
  expect(() => cleanPayload('<html>')).toThrow()
})
