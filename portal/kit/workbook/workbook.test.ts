import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { writeWorkbook } from '#demo/files/write/workbook.ts'
import { parseWorkbook, type WorkbookCell } from './parseWorkbook.ts'
import { xlsxSheetsToCsv } from './xlsxSheetsToCsv.ts'

test.each<[string, WorkbookCell[][], string]>([
  [
    'numbers',
    [[1234.5, 3, 0.1 + 0.2, -1e-12, 1e-7, 1e21, Number.NaN, -2]],
    `1234,5;3;0,3;0;0,0000001;1${'0'.repeat(21)};;-2`,
  ],
  ['dates and truths', [[new Date('2024-03-05T00:00Z'), new Date(Number.NaN), true, false]], '2024-03-05;;SI;NO'],
  ['texts', [['a; b', 'de 5"', 'dos\nlíneas', '=A1', '1.5']], '"a; b";"de 5""";"dos\nlíneas";=A1;1.5'],
  ['blanks', [[], ['a', '  ', 'c', ' ', null], [null], ['d'], ['', ' ']], ';;\na;  ;c\n;;\nd;;'],
])('converts a sheet with %s', (_, data, text) => {
  const files = xlsxSheetsToCsv('Ventas.XLSX', [
    { sheet: 'Vacía', data: [[' ', null]] },
    { sheet: 'Hoja1', data },
  ])
  expect(files).toEqual([{ name: 'Ventas.csv', type: 'text/csv', size: text.length, text }])
})

test('a real workbook becomes one file for each sheet, with its days, amounts and texts unchanged', async () => {
  const sheet = (name: string, rows: Array<Array<string | number>>) => ({ name, title: name, rows, withoutTotal: true })
  const book = writeWorkbook([
    {
      ...sheet('Marzo', [['2024-03-05', ' Ñandú ', 123_450]]),
      columns: [
        ['Día', 9, 'day'],
        ['Cliente', 9, 'text'],
        ['Total', 9, 'cents'],
      ],
    },
    { ...sheet('Notas', []), columns: [['Nota', 9, 'text']] },
  ])
  expect(xlsxSheetsToCsv('v.xlsx', await parseWorkbook(new Blob([new Uint8Array(book)])))).toMatchObject([
    { name: 'v - Marzo.csv', text: 'Marzo;;\nDía;Cliente;Total\n2024-03-05; Ñandú ;1234,5' },
    { name: 'v - Notas.csv', text: 'Notas\nNota' },
  ])
  await expect(parseWorkbook(new Blob(['no es un libro']))).rejects.toThrow()
})

test('a workbook in which a chart is a sheet of its own can still be read', async () => {
  const columns: Array<[string, number, 'text']> = [['Nota', 9, 'text']]
  const sheets = ['Gráfico', 'Datos'].map((name) => ({ name, title: name, rows: [], columns, withoutTotal: true }))
  const parts = unzipSync(writeWorkbook(sheets))
  const relations = 'xl/_rels/workbook.xml.rels'
  parts[relations] = strToU8(strFromU8(parts[relations] ?? new Uint8Array()).replace('/worksheet"', '/chartsheet"'))
  expect(await parseWorkbook(new Blob([zipSync(parts)]))).toMatchObject([{ sheet: 'Datos' }])
})

test('a date is recognized even if the workbook defines its format under a low number', async () => {
  const columns: Array<[string, number, 'day']> = [['Día', 9, 'day']]
  const parts = unzipSync(writeWorkbook([{ name: 'H', rows: [['2024-03-05']], columns, withoutTotal: true }]))
  const styles = strFromU8(parts['xl/styles.xml'] ?? new Uint8Array())
  const formats = '<numFmts><numFmt numFmtId="59" formatCode="d/m"/></numFmts><fonts>'
  parts['xl/styles.xml'] = strToU8(styles.replace('<fonts>', formats).replace('"14"', '"59"'))
  expect(await parseWorkbook(new Blob([zipSync(parts)]))).toMatchObject([{ data: [['Día'], [new Date('2024-03-05')]] }])
})

test.each([
  ['', ['144:00:05', '168:00', '2024-03-05']],
  ['<workbookPr date1904="true"/>', ['1904-01-07', '1904-01-08', '2028-03-06']],
])(
  'durations do not become days of 1900, and a calendar that begins in 1904 is recognized: "%s"',
  async (calendar, days) => {
    const rows = [['1900-01-05'], ['1900-01-06'], ['2024-03-05']]
    const parts = unzipSync(
      writeWorkbook([{ name: 'H', title: 'H', rows, columns: [['Día', 9, 'day']], withoutTotal: true }]),
    )
    function rewrite(part: string, text: string, by: string) {
      parts[part] = strToU8(strFromU8(parts[part] ?? new Uint8Array()).replace(text, by))
    }
    rewrite('xl/workbook.xml', '<sheets>', `${calendar}<sheets>`)
    rewrite('xl/worksheets/sheet1.xml', '<v>6</v>', `<v>${6 + 5 / 86_400}</v>`)
    const book = zipSync(parts)
    const [file] = xlsxSheetsToCsv('h.xlsx', await parseWorkbook(new Blob([new Uint8Array(book)])))
    expect(file?.text?.split('\n').slice(2)).toEqual(days)
  },
)
