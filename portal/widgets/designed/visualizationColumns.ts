/*
 * Lists the columns that the rows really have and gives each a readable title, plus a format if
 * the design sets one. The design is read through asList, asRecord and asText, because its shape
 * is unknown here. Titles from the design win over a title made from the key.
 */
import { capitalize } from '#base/text.ts'
import { asList, asRecord, asText } from '#base/values.ts'

export type VisualizationColumn = { key: string; title: string; format?: string }

/**
 * In montoTotal a space goes between l and T. A run of _ or - becomes one space, so
 * monto_neto-final turns into "Monto neto final".
 */
const titleFromKey = (key: string) =>
  capitalize(key.replace(/([a-záéíóúñ])([A-ZÁÉÍÓÚÑ])/g, '$1 $2').replace(/[_-]+/g, ' '))

/**
 * Returns the columns of the rows with their titles. Also accepts an invalid design, so that the user can still see the
 * rows as a table.
 */
export function visualizationColumns(design: unknown, rows: readonly object[]): VisualizationColumn[] {
  const layers = asList(asRecord(design).layers).map(asRecord)
  const channels = layers.flatMap(({ encoding }) => Object.values(asRecord(encoding)).map(asRecord))

  // The Set keeps the keys in the order in which they first appear in the rows.
  return [...new Set(rows.flatMap((row) => Object.keys(row)))].map((key) => {
    const isOfColumn = ({ field }: Record<string, unknown>) => asText(field).trim() === key
    const plotsColumn = ({ x, y }: Record<string, unknown>) =>
      [x, y].map(asRecord).some((axis) => isOfColumn(axis) && axis.type === 'quantitative')
    // Several channels can use one column. The first with a title wins, even if an untitled one
    // comes before it.
    const channel = channels.find((each) => isOfColumn(each) && asText(each.title)) ?? channels.find(isOfColumn)
    // A layer's title applies just to a quantitative column on its x or y axis, so a date column
    // does not take the name of the measure.
    const layer = layers.find(({ title, encoding }) => asText(title) && plotsColumn(asRecord(encoding)))
    // The Set drops a repeated title: "Ventas" for both the layer and the channel gives "Ventas",
    // not "Ventas · Ventas".
    const titles = new Set([asText(layer?.title), asText(channel?.title)].filter(Boolean))
    return { key, title: [...titles].join(' · ') || titleFromKey(key), format: asText(channel?.format) || undefined }
  })
}
