import { CardTable } from '../cards/parts/CardTable.tsx'
import { buildPreviewTables } from './buildPreviewTables.ts'

/** A preview of the data that a destination would receive. */
export function SendPreview({ data, label }: { data: Record<string, unknown>; label: string }) {
  const { fields, columns, lines } = buildPreviewTables(data)
  return (
    <>
      {fields.length > 0 && (
        <table className="w-full table-fixed text-compact">
          <tbody>
            {fields.map(([name, value], index) => (
              <tr key={index} className="border-line border-t *:py-1.5 *:align-baseline">
                <th scope="row" className="w-2/5 pr-3 text-left font-mono font-normal text-caption text-muted">
                  {name}
                </th>
                <td>{value}</td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
      {columns.length > 0 && (
        <CardTable
          label={label}
          columns={columns.map((name) => ({ name }))}
          rows={lines}
          className="[&_th]:font-mono"
        />
      )}
    </>
  )
}
