import { asList, asRecord, isRecord } from '#base/values.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Result } from '../results/toolResult.ts'

function valueText(value: unknown): string {
  if (value == null) return MISSING
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

function flatten(object: unknown, prefix = ''): Array<[name: string, value: string]> {
  return Object.entries(asRecord(object)).flatMap(([key, value]) => {
    if (isRecord(value)) return flatten(value, `${prefix}${key} › `)
    return [[prefix + key, Array.isArray(value) ? `${value.length} renglones` : valueText(value)]]
  })
}

/** What a destination would receive: table rows (`cabecera`, `lineas`) or the body of a request (`cuerpo`). */
export function previewTables({ cabecera, lineas, cuerpo }: Result) {
  const lines = asList(lineas ?? asRecord(cuerpo).DocumentLines).map(asRecord)
  // A destination that takes rows repeats the header's columns in every line.
  const columns = Object.keys(lines[0] ?? {}).filter(
    (key) => !Object.hasOwn(asRecord(cabecera), key) || key.includes('LINEA'),
  )
  return {
    fields: flatten(cabecera ?? cuerpo),
    columns,
    lines: lines.map((line) => columns.map((key) => valueText(line[key]))),
  }
}
