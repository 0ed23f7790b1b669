import { joinFacts } from '#base/text.ts'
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
import { type Column, keyOf, type Naming } from './naming.ts'

const WORDS = {
  comercios: { title: 'store.stores', unit: 'store.records' },
  cuentas: { title: 'store.accounts', unit: 'store.movs' },
  terminales: { title: 'store.terminals', unit: 'store.sales' },
} as const
type Unit = (typeof WORDS)[keyof typeof WORDS]['unit']

// All three tables use the same column widths, so that they look like one.
const TABLE = '-mx-3 -my-2 [&_table]:table-fixed [&_th:last-child]:w-10'
const ALL_COLUMNS = '[&_th:nth-child(1)]:w-[19%] [&_th:nth-child(2)]:w-[27%] [&_th:nth-child(3)]:w-[19%]'
const ROOM_FOR_ALL = 600

function Facts({ alias, unit }: { alias: StoreAlias; unit: Unit }) {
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
        {joinFacts(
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
  naming?: Naming
  /** Called when an input of a row gets the focus. */
  onEnter: (alias: StoreAlias) => void
}

export function NamesSection({ list, aliases, naming, onEnter }: Props) {
  const t = useTexts(storeTexts)
  const [frame, width] = useElementWidth()
  const { title, unit } = WORDS[list]
  const named = aliases.filter(({ nombre }) => nombre).length
  const box = (column: Column) => (alias: StoreAlias) =>
    naming ? (
      <NameInput alias={alias} naming={naming} column={column} onEnter={() => onEnter(alias)} />
    ) : (
      <span className="wrap-anywhere">{alias[column]}</span>
    )
  const number = ({ valor }: StoreAlias) => <span className="wrap-anywhere">{valor}</span>
  const facts = (alias: StoreAlias) => <Facts alias={alias} unit={unit} />
  const status = {
    key: 'estado',
    header: <span className="sr-only">{t('store.status')}</span>,
    render: (alias: StoreAlias) => naming && <SaveStatus alias={alias} naming={naming} />,
  }
  const columns: Columns<StoreAlias> = [
    { key: 'valor', header: t('store.number'), tabular: true, render: number },
    { key: 'nombre', header: t('store.name'), render: box('nombre') },
    { key: 'grupo', header: t('store.group'), render: box('grupo') },
    { key: 'datos', header: t('store.data'), render: facts },
    status,
  ]
  /** Columns for phones, where the inputs would otherwise be cut off. */
  const fewColumns: Columns<StoreAlias> = [
    {
      key: 'valor',
      header: t('store.number'),
      tabular: true,
      render: (alias) => (
        <>
          {number(alias)}
          {facts(alias)}
        </>
      ),
    },
    {
      key: 'nombre',
      header: joinFacts(t('store.name'), t('store.group')),
      render: (alias) => (
        <div className="grid gap-1">
          {box('nombre')(alias)}
          {box('grupo')(alias)}
        </div>
      ),
    },
    status,
  ]
  const hasRoom = width >= ROOM_FOR_ALL
  return (
    <PaneCard
      title={
        <>
          {t(title)}
          <span className="font-medium text-muted text-note">
            {` · ${named} ${t('store.named_of')} ${aliases.length} ${t('store.with_name')}`}
          </span>
        </>
      }
      description={t(`${title}_hint`)}
    >
      <div ref={frame}>
        <DataTable
          label={t(title)}
          columns={hasRoom ? columns : fewColumns}
          rows={aliases}
          rowKey={keyOf}
          density="compacta"
          className={classNames(TABLE, hasRoom && ALL_COLUMNS)}
        />
      </div>
    </PaneCard>
  )
}
