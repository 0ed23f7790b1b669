/*
 * Checks how files are sorted into kinds and how columns are lettered.
 */
import { expect, test } from 'vitest'
import { fileKind } from './fileIcons.ts'
import { columnLetters } from './sheetGrid.ts'

// An extension can win over the class: "planilla.xls" is a table although legacyOffice belongs to
// documents, because tables are checked first.
test.each([
  [' Informe.XLSX ', '', 'table'],
  ['datos.csv?dl=a.b', '', 'table'],
  ['planilla.xls', 'legacyOffice', 'table'],
  ['contrato', 'legacyOffice', 'document'],
  ['copia', 'zip', 'archive'],
  ['notas.md', '', 'code'],
  ['', '', 'other'],
])('"%s" of class "%s" is a %s', (name, cls, kind) => {
  expect(fileKind(name, cls)).toBe(kind)
})

test('columns are lettered as in a spreadsheet', () => {
  // 701 gives ZZ, since both 701 % 26 and floor(701 / 26) - 1 are 25.
  expect([0, 25, 26, 701, 702].map(columnLetters)).toEqual(['A', 'Z', 'AA', 'ZZ', 'AAA'])
})
