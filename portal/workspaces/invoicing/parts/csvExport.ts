import { saveCsvFile } from '#kit/download.ts'
import { type CsvCell, formatCsv } from '#locale/csv.ts'
import type { Cents } from '#locale/money.ts'
import { centsToText } from '../invoice/amounts.ts'

export const formatCsvAmount = (cents: Cents | null | undefined) => centsToText(cents).replace('.', ',')

export const saveCsv = (lines: CsvCell[][], name: string) => saveCsvFile(formatCsv(lines, 'semicolonQuoted'), name)
