import { saveFile } from '#kit/download.ts'
import { type CsvCell, writeCsv } from '#locale/csv.ts'
import { centsToText } from '../invoice/amounts.ts'

export const csvAmount = (cents: number | null | undefined) => centsToText(cents).replace('.', ',')

export const saveCsv = (lines: CsvCell[][], name: string) =>
  saveFile(writeCsv(lines, 'semicolonQuoted'), name, 'text/csv;charset=utf-8')
