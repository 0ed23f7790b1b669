import type { SheetData, SheetRow } from '#core/api/fileRecords.ts'

export const createSheet = (filas: SheetRow[], more: Partial<SheetData> = {}): SheetData => ({
  nombre: 'Ventas',
  anchos: [100, 100, 100],
  filas,
  combinadas: [],
  cuadricula: true,
  total: { filas: filas.at(-1)?.r ?? 0, columnas: 3 },
  ...more,
})

export const createSheetRow = (r: number, ...texts: string[]): SheetRow => ({ r, c: texts.map((t) => ({ t })) })

export const createNumberedRows = (count: number, columns = 3) =>
  Array.from({ length: count }, (_, at) =>
    createSheetRow(at + 1, ...Array.from({ length: columns }, (_, column) => `${at + 1}:${column}`)),
  )
