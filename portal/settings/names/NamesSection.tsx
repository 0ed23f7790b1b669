import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { StoreAlias, StoreAliases } from '#core/api/knowledge.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { storeTexts } from '#locale/texts/stores.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { NameInput, SaveStatus } from './NameCells.tsx'
import { aliasKey, type EditableColumn, type NameEdits } from './nameEdits.ts'

const LABELS = {
  comercios: { title: 'store.stores', unit: 'store.records' },
  cuentas: { title: 'store.accounts', unit: 'store.movs' },
  terminales: { title: 'store.terminals', unit: 'store.sales' },
} as const
type Unit = (typeof LABELS)[keyof typeof LABELS]['unit']

// All three tables use the same column widths, so that they look like one.
const TABLE = '-mx-3 -my-2 [&_table]:table-fixed [&_th:last-child]:w-10'
const COLUMN_WIDTHS = '[&_th:nth-child(1)]:w-[19%] [&_th:nth-child(2)]:w-[27%] [&_th:nth-child(3)]:w-[19%]'
const MIN_WIDTH_FOR_ALL_COLUMNS = 600

function AliasDetails({ alias, unit }: { alias: StoreAlias; unit: Unit }) {
  const t = useTexts(storeTexts)
  const { plataformas, comercio, registros, ultimo } = alias
  return (
    <div className="flex flex-wrap items-center gap-x-2 text-caption text-muted">
      {plataformas?.map((code) => (
        <span key={code} className="flex items-center gap-1">
          <PlatformBadge platform={code} size={15} />
          {code}
        </span>
      ))}
      <span className="basis-full">
        {joinWithDots(
          comercio,
          `${formatNumber(registros)} ${t(unit, { n: registros })}`,
          ultimo && `${t('store.last')} ${formatDate(ultimo)}`,
        )}
      </span>
    </div>
  )
}

type Props = {
  list: keyof StoreAliases
  aliases: StoreAlias[]
  /** Undefined if the user may not edit names. */
  edits?: NameEdits
  /** Called when an input of a row gets the focus. */
  onFocusRow: (alias: StoreAlias) => void
}

export function NamesSection({ list, aliases, edits, onFocusRow }: Props) {
  const t = useTexts(storeTexts)
  const [tableRef, width] = useElementWidth()
  const { title, unit } = LABELS[list]
  const namedCount = aliases.filter(({ nombre }) => nombre).length
  const renderNameCell = (column: EditableColumn) => (alias: StoreAlias) =>
    edits ? (
      <NameInput alias={alias} edits={edits} column={column} onFocus={() => onFocusRow(alias)} />
    ) : (
      <span className="wrap-anywhere">{alias[column]}</span>
    )
  const renderNumberCell = ({ valor }: StoreAlias) => <span className="wrap-anywhere">{valor}</span>
  const renderDetailsCell = (alias: StoreAlias) => <AliasDetails alias={alias} unit={unit} />
  const statusColumn = {
    key: 'estado',
    header: <span className="sr-only">{t('store.status')}</span>,
    render: (alias: StoreAlias) => edits && <SaveStatus alias={alias} edits={edits} />,
  }
  const columns: Columns<StoreAlias> = [
    { key: 'valor', header: t('store.number'), tabular: true, render: renderNumberCell },
    { key: 'nombre', header: t('store.name'), render: renderNameCell('nombre') },
    { key: 'grupo', header: t('store.group'), render: renderNameCell('grupo') },
    { key: 'datos', header: t('store.data'), render: renderDetailsCell },
    statusColumn,
  ]
  /** Columns for phones, where the inputs would otherwise be cut off. */
  const phoneColumns: Columns<StoreAlias> = [
    {
      key: 'valor',
      header: t('store.number'),
      tabular: true,
      render: (alias) => (
        <>
          {renderNumberCell(alias)}
          {renderDetailsCell(alias)}
        </>
      ),
    },
    {
      key: 'nombre',
      header: joinWithDots(t('store.name'), t('store.group')),
      render: (alias) => (
        <div className="grid gap-1">
          {renderNameCell('nombre')(alias)}
          {renderNameCell('grupo')(alias)}
        </div>
      ),
    },
    statusColumn,
  ]
  const hasRoom = width >= MIN_WIDTH_FOR_ALL_COLUMNS
  return (
    <PaneCard
      title={
        <>
          {t(title)}
          <span className="font-medium text-muted text-note">
            {` · ${namedCount} ${t('store.named_of')} ${aliases.length} ${t('store.with_name')}`}
          </span>
        </>
      }
      description={t(`${title}_hint`)}
    >
      <div ref={tableRef}>
        <DataTable
          label={t(title)}
          columns={hasRoom ? columns : phoneColumns}
          rows={aliases}
          rowKey={aliasKey}
          density="compacta"
          className={classNames(TABLE, hasRoom && COLUMN_WIDTHS)}
        />
      </div>
    </PaneCard>
  )
}
