import { writeWorkbook } from '#demo/files/write/workbook.ts'

/** Returns a workbook for a file chooser. It has a title, a header row and the given number of sales. */
export function createSalesWorkbook(saleCount: number) {
  const bytes = writeWorkbook([
    {
      name: 'Ventas',
      title: 'Ventas',
      columns: [
        ['Fecha', 12, 'day'],
        ['Cliente', 30, 'text'],
        ['Unidades', 9, 'count'],
        ['Total', 14, 'cents'],
      ],
      rows: Array.from({ length: saleCount }, (_, at) => ['2026-03-05', `Cliente número ${at}`, at % 9, at * 137]),
      withoutTotal: true,
    },
  ])
  return { name: 'marzo.XLSX', mimeType: 'application/octet-stream', buffer: Buffer.from(bytes) }
}
