/*
 * Checks what `formatCsv` writes and that `parseCsvText` can read it back. The first tests compare
 * exact text for spreadsheets and programs, and the later ones give the parser files in other
 * encodings and with other separators.
 */
import { expect, test } from 'vitest'
import { formatCsv } from './csv.ts'
import { parseCsvText } from './parseCsv.ts'

// The apostrophe is added before the quotes are doubled, so `"=A1"` becomes `"'""=A1"""`. A sign
// stays bare if only digits, spaces and `().,-` follow it.
test.each([
  ['=SUM(A1)', "'=SUM(A1)"],
  ['  @cmd', "'  @cmd"],
  ['-2+3+cmd|x', "'-2+3+cmd|x"],
  ['+HYPERLINK(A1)', "'+HYPERLINK(A1)"],
  ['"=A1"', `"'""=A1"""`],
  ['Sur,=A1, -2+cmd|x, -5 %, +54(11), +2 caja(s)', "Sur,'=A1, '-2+cmd|x, -5 %, +54(11), +2 caja(s)"],
  ['-', '-'],
  ['-1.234,50', '-1.234,50'],
  ['+54 (341) 555-0101', '+54 (341) 555-0101'],
  [-12.5, '-12,5'],
])('for a spreadsheet, %s is written as %s', (cell, written) => {
  expect(formatCsv([[cell]], 'semicolon')).toBe(`\uFEFF${written}`)
})

test('text for the server is not escaped', () => {
  // `null` becomes an empty cell, and the short second row is not padded.
  expect(formatCsv([['=A1', null, 1.5], ['x']], 'upload')).toBe('=A1;;1,5\nx')
})

test('a name with another separator stays in one cell, so that the amounts stay in their columns', () => {
  expect(formatCsv([['Sur\t9', 'Sur;9', 1.5]], 'commaPoint')).toBe('"Sur\t9","Sur;9",1.5')
})

test.each(['semicolon', 'semicolonQuoted', 'commaQuoted', 'comma'] as const)(
  'parsing a file in the format %s returns the original rows',
  (dialect) => {
    // `- de primera` is written with an apostrophe that the parser must remove, while the one in
    // `'s-Hertogenbosch` must survive.
    const rows = [
      ['Cliente', 'Nota'],
      ['Ñandú; "El Grande", S.A.', 'dos\nlíneas'],
      ['- de primera', "'s-Hertogenbosch"],
    ]
    // The parser is not told the dialect, so it has to find the separator itself.
    expect(parseCsvText(new TextEncoder().encode(formatCsv(rows, dialect)))).toEqual(rows)
  },
)

test.each([
  ['latin1', 'Año;Importe\r\n2026;1,5\r\n'],
  ['utf16le', '\uFEFFAño\tImporte\r\n2026\t1,5\r\n'],
] as const)('a file saved as %s keeps its accents and decimal commas', (encoding, text) => {
  expect(parseCsvText(Buffer.from(text, encoding))).toEqual([
    ['Año', 'Importe'],
    ['2026', '1,5'],
  ])
})

// Byte 0x96 is "ñ" on a Mac but a dash in Windows-1252, so the surrounding text must decide.
test.each([
  ['P\x8erez,Mu\x96oz,Garc\x92a', ['Pérez', 'Muñoz', 'García']],
  ['C\x97digo,Jos\x8e', ['Código', 'José']],
  ['C\x97digo,Descripci\x97n', ['Código', 'Descripción']],
  ['Aires\x96a C\xf3rdoba,\x8ei\x9eek', ['Aires–a Córdoba', 'Žižek']],
])('text from a Mac keeps its accents, and a dash in text from Windows stays a dash (%#)', (text, cells) => {
  expect(parseCsvText(Buffer.from(text, 'latin1'))).toEqual([cells])
})

test('a code loses the apostrophe that protects its zeros in a spreadsheet, but a name keeps an apostrophe', () => {
  expect(parseCsvText("'0112,'9 5555 0101,'90s")).toEqual([['0112', '9 5555 0101', "'90s"]])
})

test('a first line that only names the separator is not a row', () => {
  expect(parseCsvText('sep=|\r\nAño, mes|Importe\r\n')).toEqual([['Año, mes', 'Importe']])
})
