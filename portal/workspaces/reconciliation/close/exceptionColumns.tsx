import { joinWithDots } from '#base/text.ts'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Texts } from '../useReconciliationTexts.ts'
import { addMissingLabel, exceptionStateLabels, rootCauseLabels } from './closeLabels.ts'
import type { PeriodCloseActions } from './usePeriodCloseActions.ts'

type Item = ReconciliationException
type Options = { t: Texts; actions: PeriodCloseActions; disabled: boolean; onAdjust: (item: Item) => void }

const AGE_TONES: Partial<Record<string, PillTone>> = { mas_30: 'bad', '16_30': 'warn' }

export const exceptionDescription = ({ concepto }: Item, t: Texts) =>
  concepto || t.pair('Sin descripción', 'No description')

const renderAge = ({ bucket, diasAntiguedad }: Item) => (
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
}: Options): Record<'columns' | 'narrowColumns', Columns<Item>> {
  const headers = {
    item: t.pair('Partida', 'Item'),
    causa: t.pair('Causa raíz', 'Root cause'),
    estado: t.pair('Estado', 'Status'),
  }
  const labels = { causa: rootCauseLabels(t), estado: exceptionStateLabels(t) }

  const renderAmount = ({ importeCentavos }: Item) => (
    <span className="figures font-semibold">{actions.formatCents(importeCentavos)}</span>
  )

  const renderDescription = (item: Item) => (
    <div className="wrap-anywhere min-w-0 flex-1">
      <p>{exceptionDescription(item, t)}</p>
      <p className="text-caption text-muted">
        {joinWithDots(
          actions.sides[item.lado],
          item.referencia,
          item.arrastradaDe && `Roll-forward (${item.arrastradaDe})`,
        )}
      </p>
      {item.nota && <p className="text-caption text-muted">{item.nota}</p>}
    </div>
  )

  const createSelectCell = (field: 'causa' | 'estado') => (item: Item) => (
    <LabelSelect
      aria-label={`${headers[field]}: ${exceptionDescription(item, t)}`}
      labels={addMissingLabel(labels[field], item[field])}
      value={item[field]}
      disabled={disabled}
      busy={actions.writes.busy}
      onChange={({ target }) =>
        actions.classify(item, field === 'causa' ? { causa: target.value } : { estado: target.value })
      }
      className={`field h-8 grow rounded-compact text-compact ${field === 'causa' ? 'w-50' : 'w-40'}`}
    />
  )

  const renderAdjustment = (item: Item) =>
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

  const renderDateAndAge = (item: Item) => (
    <>
      <div className="figures">{formatDate(item.fecha)}</div>
      {renderAge(item)}
    </>
  )

  const renderWholeItem = (item: Item) => (
    <div className="grid grid-cols-1 gap-1.5 py-1">
      <div className="flex items-center gap-2">
        {renderDateAndAge(item)}
        <span className="ml-auto">{renderAmount(item)}</span>
      </div>
      {renderDescription(item)}
      <div className="flex flex-wrap items-center gap-2">
        {createSelectCell('causa')(item)}
        {createSelectCell('estado')(item)}
        {renderAdjustment(item)}
      </div>
    </div>
  )

  return {
    columns: [
      { key: 'date', header: t.pair('Fecha / Aging', 'Date / Aging'), render: renderDateAndAge },
      { key: 'item', header: headers.item, render: renderDescription },
      { key: 'amount', header: t.pair('Importe', 'Amount'), align: 'right', render: renderAmount },
      { key: 'cause', header: headers.causa, render: createSelectCell('causa') },
      { key: 'state', header: headers.estado, render: createSelectCell('estado') },
      { key: 'actions', header: t.pair('Acciones', 'Actions'), align: 'right', render: renderAdjustment },
    ],
    narrowColumns: [{ key: 'item', header: headers.item, render: renderWholeItem }],
  }
}
