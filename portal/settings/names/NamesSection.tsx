import { joinFacts } from '#base/text.ts'
import type { StoreAlias, StoreAliases } from '#core/api/knowledge.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { storeTexts } from '#locale/texts/stores.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { NameBox, SaveMark } from './NameCells.tsx'
import { type Column, keyOf, type Naming } from './naming.ts'

const WORDS = {
  comercios: { title: 'store.stores', unit: 'store.records' },
  cuentas: { title: 'store.accounts', unit: 'store.movs' },
  terminales: { title: 'store.terminals', unit: 'store.sales' },
} as const
type Unit = (typeof WORDS)[keyof typeof WORDS]['unit']

// The same widths in the three tables, so that they read as one sheet.
const TABLE =
  '-mx-3 -my-2 [&_table]:min-w-155 [&_table]:table-fixed [&_th:nth-child(1)]:w-[19%] [&_th:nth-child(2)]:w-[27%] [&_th:nth-child(3)]:w-[19%] [&_th:last-child]:w-10'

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
  /** Absent for who may not give names. */
  naming?: Naming
  /** The keyboard has come into a row. */
  onEnter: (alias: StoreAlias) => void
}

export function NamesSection({ list, aliases, naming, onEnter }: Props) {
  const t = useTexts(storeTexts)
  const { title, unit } = WORDS[list]
  const named = aliases.filter(({ nombre }) => nombre).length
  const box = (column: Column) => (alias: StoreAlias) =>
    naming ? (
      <NameBox alias={alias} naming={naming} column={column} onEnter={() => onEnter(alias)} />
    ) : (
      <span className="wrap-anywhere">{alias[column]}</span>
    )
  const columns: Columns<StoreAlias> = [
    {
      key: 'valor',
      header: t('store.number'),
      tabular: true,
      render: ({ valor }) => <span className="wrap-anywhere">{valor}</span>,
    },
    { key: 'nombre', header: t('store.name'), render: box('nombre') },
    { key: 'grupo', header: t('store.group'), render: box('grupo') },
    { key: 'datos', header: t('store.data'), render: (alias) => <Facts alias={alias} unit={unit} /> },
    {
      key: 'estado',
      header: <span className="sr-only">{t('store.status')}</span>,
      render: (alias) => naming && <SaveMark alias={alias} naming={naming} />,
    },
  ]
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
      <DataTable
        label={t(title)}
        columns={columns}
        rows={aliases}
        rowKey={keyOf}
        density="compacta"
        className={TABLE}
      />
    </PaneCard>
  )
}
