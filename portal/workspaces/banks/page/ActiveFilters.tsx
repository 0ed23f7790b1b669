import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { currencyLabel, periodLabel } from '../bankWords.ts'
import { NO_DATES } from './bankFilters.ts'
import { accountName, bankName } from './bankReport.ts'
import type { Banks } from './useBanks.ts'

function Chip({ label, onRemove }: { label: string; onRemove: () => void }) {
  return (
    <button
      type="button"
      aria-label={`Quitar el filtro ${label}`}
      onClick={onRemove}
      className="touch-target inline-flex h-7 max-w-full items-center gap-1.5 rounded-full bg-accent-soft pr-2 pl-3 font-semibold text-accent text-note hover:underline"
    >
      <span className="truncate">{label}</span>
      <CloseIcon className="size-3.5 print:hidden" />
    </button>
  )
}

export function ActiveFilters({ banks: { filters, lastReport, tab } }: { banks: Banks }) {
  const { own, change, setTyped } = filters
  const { banco, cuenta, moneda, desde, hasta, buscar } = own
  const days = { desde: desde || lastReport?.periodo.desde, hasta: hasta || lastReport?.periodo.hasta }

  function endSearch() {
    setTyped('')
    change({ buscar: '' })
  }

  return (
    <div className="flex flex-wrap gap-2 empty:hidden">
      {banco && <Chip label={bankName(lastReport, banco)} onRemove={() => change({ banco: '', cuenta: '' })} />}
      {cuenta && <Chip label={accountName(lastReport, cuenta)} onRemove={() => change({ cuenta: '' })} />}
      {moneda && <Chip label={currencyLabel(moneda)} onRemove={() => change({ moneda: '' })} />}
      {(desde || hasta) && <Chip label={periodLabel(days)} onRemove={() => change(NO_DATES)} />}
      {/* Away from its box, the search still narrows the latest movements and the export. */}
      {buscar && tab !== 'movimientos' && <Chip label={`“${buscar}”`} onRemove={endSearch} />}
    </div>
  )
}
