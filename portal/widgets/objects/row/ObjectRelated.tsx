import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { DataObject, LinkedRecord, ObjectRow, RelatedRows } from '#core/api/objectRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { isNumericField } from '../fieldValues.ts'
import { MoreRowsNote } from '../notes.tsx'
import { RowCell } from '../ObjectCell.tsx'

type RelatedTableProps<Row> = { title: string; total: number; net?: number | null; columns: Columns<Row>; rows: Row[] }

function RelatedTable<Row>({ title, total, net, columns, rows }: RelatedTableProps<Row>) {
  return (
    <div>
      <h3 className="mb-1 font-semibold text-card">
        {title}
        <span className="font-medium text-muted tabular-nums">
          {` · ${joinWithDots(formatNumber(total), net != null && formatMoney(net))}`}
        </span>
      </h3>
      <DataTable label={title} density="compacta" columns={columns} rows={rows} rowKey={(_, index) => index} />
      <MoreRowsNote total={total} given={rows.length} />
    </div>
  )
}

const createColumnsForFirstFields = ({ campos }: DataObject): Columns<ObjectRow> =>
  campos
    .filter(({ tipo }) => tipo !== 'relacion')
    .slice(0, 3)
    .map((field) => ({
      key: field.clave,
      header: field.nombre,
      align: isNumericField(field) ? 'right' : 'left',
      truncate: field.tipo === 'texto' ? 240 : undefined,
      render: (row) => <RowCell field={field} row={row} />,
    }))

function LinkedRecords({ nombre, total, neto, filas }: RelatedRows['datos'][number]) {
  const t = useTexts(widgetTexts)
  const nameOf = usePlatformName()
  const columns: Columns<LinkedRecord> = [
    { key: 'fecha', header: t('w.date'), tabular: true, render: ({ fecha }) => formatDate(fecha) },
    {
      key: 'plataforma',
      header: t('w.platform'),
      render: ({ plataforma }) => (
        <PlatformName platform={plataforma} name={nameOf(plataforma)} size={16} className="align-top" />
      ),
    },
    { key: 'comprobante', header: t('w.voucher'), truncate: 200, render: ({ comprobante }) => comprobante || MISSING },
    { key: 'neto', header: t('w.net'), align: 'right', render: (record) => formatMoney(record.neto) },
  ]
  return <RelatedTable title={nombre} total={total} net={neto} columns={columns} rows={filas} />
}

export function ObjectRelated({ object: { clave }, rowId }: { object: DataObject; rowId: string }) {
  const t = useTexts(objectTexts)
  const related = useQuery({
    queryKey: ['obj-related', clave, rowId],
    queryFn: () => apiClient.objRowRelated(clave, rowId),
    select: ({ desde = [], datos = [] }) => ({ desde, datos: datos.filter(({ total }) => total) }),
  })
  return (
    <ScreenState
      query={related}
      loading={<TableSkeleton rows={2} cols={2} compact />}
      empty={t('o.no_related')}
      isEmpty={({ desde, datos }) => !desde.length && !datos.length}
    >
      {({ desde, datos }) => (
        <div className="space-y-4">
          {desde.map(({ objeto, campo, total, filas }) => (
            <RelatedTable
              key={`${objeto.clave} ${campo}`}
              title={objeto.nombre_plural}
              total={total}
              columns={createColumnsForFirstFields(objeto)}
              rows={filas}
            />
          ))}
          {datos.map((linked) => (
            <LinkedRecords key={`${linked.entidad} ${linked.campo}`} {...linked} />
          ))}
        </div>
      )}
    </ScreenState>
  )
}
