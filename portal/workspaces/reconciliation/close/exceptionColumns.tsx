import { joinFacts } from '#base/text.ts'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Texts } from '../useReconciliationTexts.ts'
import { exceptionStateLabels, rootCauseLabels, withUnknownKey } from './closeLabels.ts'
import type { CloseActions } from './useCloseActions.ts'

type Item = ReconciliationException
type Setting = { t: Texts; actions: CloseActions; disabled: boolean; onAdjust: (item: Item) => void }

const AGE_TONES: Partial<Record<string, PillTone>> = { mas_30: 'bad', '16_30': 'warn' }

export const conceptOf = ({ concepto }: Item, t: Texts) => concepto || t.pair('Sin descripción', 'No description')

const age = ({ bucket, diasAntiguedad }: Item) => (
  <Pill tone={AGE_TONES[bucket]} className="h-4.5 px-1.5">
    {diasAntiguedad} d
  </Pill>
)

/** Returns six columns, and for narrow tables a single column with the same content. */
export function exceptionColumns({
  t,
  actions,
  disabled,
  onAdjust,
}: Setting): Record<'columns' | 'narrowColumns', Columns<Item>> {
  const heads = {
    item: t.pair('Partida', 'Item'),
    causa: t.pair('Causa raíz', 'Root cause'),
    estado: t.pair('Estado', 'Status'),
  }
  const words = { causa: rootCauseLabels(t), estado: exceptionStateLabels(t) }

  const amount = ({ importeCentavos }: Item) => (
    <span className="figures font-semibold">{actions.money(importeCentavos)}</span>
  )

  const description = (item: Item) => (
    <div className="wrap-anywhere min-w-0 flex-1">
      <p>{conceptOf(item, t)}</p>
      <p className="text-caption text-muted">
        {joinFacts(
          actions.sides[item.lado],
          item.referencia,
          item.arrastradaDe && `Roll-forward (${item.arrastradaDe})`,
        )}
      </p>
      {item.nota && <p className="text-caption text-muted">{item.nota}</p>}
    </div>
  )

  const choice = (field: 'causa' | 'estado') => (item: Item) => (
    <LabelSelect
      aria-label={`${heads[field]}: ${conceptOf(item, t)}`}
      labels={withUnknownKey(words[field], item[field])}
      value={item[field]}
      disabled={disabled}
      busy={actions.writes.disabled}
      onChange={({ target }) =>
        actions.classify(item, field === 'causa' ? { causa: target.value } : { estado: target.value })
      }
      className={`field h-8 grow rounded-compact text-compact ${field === 'causa' ? 'w-50' : 'w-40'}`}
    />
  )

  const adjustment = (item: Item) =>
    item.ledgerEntryId ? (
      <Pill tone="ok">{t.pair('Asiento contabilizado', 'Entry posted')}</Pill>
    ) : (
      <WriteButton
        compact
        writes={actions.writes}
        name="adjust"
        data-adjust=""
        disabled={disabled || !item.importeCentavos}
        onClick={() => onAdjust(item)}
      >
        {t.pair('Asiento de ajuste', 'Adjusting entry')}
      </WriteButton>
    )

  const dated = (item: Item) => (
    <>
      <div className="figures">{formatDate(item.fecha)}</div>
      {age(item)}
    </>
  )

  const stacked = (item: Item) => (
    <div className="grid grid-cols-1 gap-1.5 py-1">
      <div className="flex items-center gap-2">
        {dated(item)}
        <span className="ml-auto">{amount(item)}</span>
      </div>
      {description(item)}
      <div className="flex flex-wrap items-center gap-2">
        {choice('causa')(item)}
        {choice('estado')(item)}
        {adjustment(item)}
      </div>
    </div>
  )

  return {
    columns: [
      { key: 'date', header: t.pair('Fecha / Aging', 'Date / Aging'), render: dated },
      { key: 'item', header: heads.item, render: description },
      { key: 'amount', header: t.pair('Importe', 'Amount'), align: 'right', render: amount },
      { key: 'cause', header: heads.causa, render: choice('causa') },
      { key: 'state', header: heads.estado, render: choice('estado') },
      { key: 'actions', header: t.pair('Acciones', 'Actions'), align: 'right', render: adjustment },
    ],
    narrowColumns: [{ key: 'item', header: heads.item, render: stacked }],
  }
}
