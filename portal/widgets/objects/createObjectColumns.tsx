import type { DataObject, ObjectField, ObjectRow, ObjectRows } from '#core/api/objectRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import type { objectTexts } from '#locale/texts/objects.ts'
import type { widgetTexts } from '#locale/texts/widgets.ts'
import type { Translator } from '#locale/translate.ts'
import { isEditableField, isMoneyField, isNumericField, visibleFields } from './fieldValues.ts'
import { ObjectCell, RowCell } from './ObjectCell.tsx'

type Texts = Translator<typeof objectTexts | typeof widgetTexts>

/**
 * The classes that set the width of a column, by the type of its field. The width must not depend on the loaded rows,
 * because columns would move while the user sorts or loads more. Numbers and dates have only a minimum width, so that
 * they are never cut.
 */
const WIDTHS: Record<string, string> = {
  monto: 'min-w-26',
  formula: 'min-w-22',
  numero: 'min-w-14',
  fecha: 'min-w-19',
  si_no: 'min-w-8',
  estado: 'min-w-24',
  cuit: 'min-w-26 tabular-nums',
  telefono: 'w-28 min-w-full tabular-nums',
  opcion: 'w-30 min-w-full',
  relacion: 'w-36 min-w-full',
  email: 'w-44 min-w-full',
}
const TEXT_WIDTH = 'w-60 min-w-full'

function tooltipText({ tipo, clave }: ObjectField, { valores, relaciones }: ObjectRow) {
  const value = valores[clave]
  if (typeof value !== 'string' || tipo === 'fecha') return undefined
  return tipo === 'relacion' ? relaciones?.[value]?.titulo : value
}

function renderCell(field: ObjectField, row: ObjectRow, isFirst: boolean, t: Texts) {
  const width = WIDTHS[field.tipo] ?? TEXT_WIDTH
  const value = (
    <div title={tooltipText(field, row)} className={classNames('truncate', !isFirst && width)}>
      <RowCell field={field} row={row} />
    </div>
  )
  if (!isFirst) return value
  // On a phone, make the first column narrower. It may stay visible while the user scrolls sideways, and must leave
  // room for the other columns.
  const narrow = width === TEXT_WIDTH && 'max-sm:w-32'
  return (
    <div
      className={classNames(
        'flex items-center gap-x-2 font-semibold max-sm:flex-wrap',
        width,
        narrow,
        isNumericField(field) && 'justify-end',
      )}
    >
      {value}
      {Boolean(row.pendientes) && (
        <Pill tone="warn" className="h-5 px-1.75">
          {t('o.pending_tag')}
        </Pill>
      )}
    </div>
  )
}

function renderTotal(field: ObjectField, totals: NonNullable<ObjectRows['totales']>) {
  if (!Object.hasOwn(totals, field.clave)) return undefined
  return <ObjectCell field={isMoneyField(field) ? field : { ...field, tipo: 'numero' }} value={totals[field.clave]} />
}

export function createObjectColumns(object: DataObject, totals: ObjectRows['totales'], t: Texts): Columns<ObjectRow> {
  return visibleFields(object).map((field, index) => ({
    key: field.clave,
    header: field.nombre,
    align: isNumericField(field) ? 'right' : 'left',
    sort: isEditableField(field) ? (row) => row.valores[field.clave] : undefined,
    render: (row) => renderCell(field, row, index === 0, t),
    footer:
      totals && Object.keys(totals).length
        ? (renderTotal(field, totals) ?? (index ? undefined : t('w.total')))
        : undefined,
  }))
}
