import { asList, asRecord, isRecord } from '#base/values.ts'
import { MISSING } from '#locale/formatNumbers.ts'

function formatValue(value: unknown): string {
  if (value == null) return MISSING
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

function flattenFields(object: unknown, prefix = ''): Array<[name: string, value: string]> {
  return Object.entries(asRecord(object)).flatMap(([key, value]) => {
    if (isRecord(value)) return flattenFields(value, `${prefix}${key} › `)
    return [[prefix + key, Array.isArray(value) ? `${value.length} renglones` : formatValue(value)]]
  })
}

/**
 * Returns the data that a destination would receive, as tables. Some destinations receive a header with lines
 * (`cabecera`, `lineas`), others the body of a request (`cuerpo`).
 */
export function buildPreviewTables({ cabecera, lineas, cuerpo }: Record<string, unknown>) {
  const lines = asList(lineas ?? asRecord(cuerpo).DocumentLines).map(asRecord)
  // Some destinations receive the fields of the header again in every line. Omit these columns.
  const columns = Object.keys(lines[0] ?? {}).filter(
    (key) => !Object.hasOwn(asRecord(cabecera), key) || key.includes('LINEA'),
  )
  return {
    fields: flattenFields(cabecera ?? cuerpo),
    columns,
    lines: lines.map((line) => columns.map((key) => formatValue(line[key]))),
  }
}
