import { writeWorkbook } from '#demo/files/write/workbook.ts'

/** Returns a file for a file chooser: a title, a heading and this many sales. */
export function salesWorkbook(length: number) {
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
      rows: Array.from({ length }, (_, at) => ['2026-03-05', `Cliente número ${at}`, at % 9, at * 137]),
      withoutTotal: true,
    },
  ])
  return { name: 'marzo.XLSX', mimeType: 'application/octet-stream', buffer: Buffer.from(bytes) }
}
