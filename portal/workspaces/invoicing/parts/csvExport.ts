import { saveCsvFile } from '#kit/download.ts'
import { type CsvCell, writeCsv } from '#locale/csv.ts'
import { centsToText } from '../invoice/amounts.ts'

export const csvAmount = (cents: number | null | undefined) => centsToText(cents).replace('.', ',')

export const saveCsv = (lines: CsvCell[][], name: string) => saveCsvFile(writeCsv(lines, 'semicolonQuoted'), name)
