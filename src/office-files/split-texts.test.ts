import { expect, test } from 'vitest'
import { replaceInPieces } from './split-texts.ts'

test.for([
  ['Plazo: |treinta| días', 'Plazo: treinta días', 'Plazo: sesenta días', 'Plazo: |sesenta| días'],
  ['Entre |Juan |Paz|, y', 'Entre Juan Paz, y', 'Entre Ana Sosa, y', 'Entre |Ana Sosa||, y'],
  ['El |locador| debe pagar', 'El locador debe pagar', 'El pago vence en mayo', 'El ||pago vence en mayo'],
  ['firma |Acme| hoy', 'Acme', 'Acme SA', 'firma |Acme SA| hoy'],
  ['|Juan| Paz', 'Juan Paz', 'Juana Sosa', '|Juana Sosa|'],
  ['Acme| SA y Acme SA', 'Acme SA', 'Acme', 'Acme| y Acme'],
] as const)(
  'in "%s", "%s" becomes "%s", and other words keep their format',
  ([pieces, search, replacement, result]) => {
    expect(replaceInPieces(pieces.split('|'), search, replacement).join('|')).toBe(result)
  },
)
