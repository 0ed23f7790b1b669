import { expect, test } from 'vitest'
import { replaceInPieces } from './split-texts.ts'

test.for([
  ['Entre |Juan |Paz|, y', 'Juan Paz', 'Ana Sosa', 'Entre |Ana Sosa||, y'],
  ['Plazo: |treinta| días', 'Plazo: treinta días', 'Plazo: sesenta días', 'Plazo: sesenta días||'],
  ['Acme| SA y Acme SA', 'Acme SA', 'Acme', 'Acme| y Acme'],
] as const)('in "%s", "%s" becomes "%s"', ([pieces, search, replacement, result]) => {
  expect(replaceInPieces(pieces.split('|'), search, replacement).join('|')).toBe(result)
})
