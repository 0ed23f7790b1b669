/*
 * Pins the Spanish wording and the choices made when a file's facts, its reading and its uses are
 * put into words. Each case starts from one bare file record and overrides only the fields that
 * matter to it.
 */
import { expect, test } from 'vitest'
import type { AttachedFile } from '#core/api/fileRecords.ts'
import { describeFileReading, describeFileUses, summarizeAttachedFile, summarizeGeneratedFile } from './describeFile.ts'

const FILE: AttachedFile = {
  id: '1',
  nombre: 'a',
  clase: 'other',
  size: 900,
  columnas: [],
  filas: null,
  original: false,
  usos: [],
}

// Each row holds the overridden fields, the expected facts and the expected first sentence. In the
// second row nine columns exceed the limit of eight, so the list stops at H with an ellipsis,
// followed by the sentence's own period.
test.each<[Partial<AttachedFile>, string, string]>([
  [{ paginas: 3, columnas: ['A'], filas: 2 }, '900 B · 3 páginas', 'Leímos 3 páginas de texto.'],
  [
    { columnas: [...'ABCDEFGHI'], filas: 1500 },
    '900 B · 1.500 filas',
    'Leímos 1.500 filas y 9 columnas: A, B, C, D, E, F, G, H….',
  ],
  [{ clase: 'gzip', filas: 4 }, '900 B', 'Abrimos el comprimido y leímos su contenido.'],
  [{ filas: 4 }, '900 B', 'Leímos 4 filas.'],
  [{ filas: 0, paginas: 0 }, '900 B', 'Leímos el texto del archivo.'],
])('describes what was read from the file %j', (fields, facts, sentence) => {
  const file = { ...FILE, ...fields }
  expect(summarizeAttachedFile(file, 'es')).toBe(facts)
  expect(describeFileReading(file, 'es')).toEqual([sentence, 'Guardamos lo que leímos, no el archivo original.'])
})

test('a generated file shows the number of its sheets, or the number of rows if it has only one', () => {
  const facts = (...rows: number[]) =>
    summarizeGeneratedFile({ ...FILE, formato: 'xlsx', descarga: '', hojas: rows.map((filas) => ({ filas })) }, 'es')
  expect([facts(5, 5), facts(1500), facts()]).toEqual([
    'XLSX · 900 B · 2 hojas',
    'XLSX · 900 B · 1.500 filas',
    'XLSX · 900 B',
  ])
})

test('repeated uses of a file are listed once, and a failed use only if no other followed', () => {
  // The failures at 0 and 2 are dropped because other uses follow. The two successes then stand
  // side by side with the same sentence and merge, and the last failure stays, which leaves true
  // and false.
  const usos = [false, true, false, true, false].map((ok) => ({ herramienta: 'ver_archivo', args: {}, ok }))
  expect(describeFileUses({ ...FILE, usos }, (id) => id, 'es').map(({ ok }) => ok)).toEqual([true, false])
})
