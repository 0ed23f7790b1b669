import { memo, useState } from 'react'
import type { ReconciliationRun, RunEntry } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ArrowsRightLeftIcon, CalendarDaysIcon, CheckIcon } from '#locale/brivokUiIcons.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { periodChoices, runPeriodLabel } from './runPeriods.ts'
import { SourceBadge } from './SourceBadge.tsx'

type EntryProps = { run: RunEntry; sales: boolean; isCurrent: boolean; onClick: () => void }

function SourcePairButton({ run, sales, isCurrent, onClick }: EntryProps) {
  const t = useReconciliationTexts()
  return (
    <button
      type="button"
      aria-pressed={isCurrent}
      onClick={onClick}
      className="grid w-full gap-2.5 rounded-card border border-line p-4 text-left transition-colors hover:bg-soft aria-pressed:border-accent aria-pressed:bg-accent-soft/40"
    >
      <span className="wrap-anywhere flex items-center justify-between gap-2 font-semibold text-card">
        {run.nombre_asociacion}
        {isCurrent && <CheckIcon className="text-accent" />}
      </span>
      <span className="grid items-end gap-3 sm:grid-cols-[1fr_auto_1fr]">
        <span className="grid gap-1">
          <span className="text-caption text-muted">
            {sales ? t.pair('Entidades de cobro', 'Payment platforms') : t.pair('Banco', 'Bank')}
          </span>
          <SourceBadge label={run.origen_banco ?? ''} side="banco" sales={sales} />
        </span>
        <ArrowsRightLeftIcon className="mb-2 text-muted max-sm:hidden" />
        <span className="grid gap-1">
          <span className="text-caption text-muted">{t.pair('Tu sistema', 'Your system')}</span>
          <SourceBadge label={run.origen_empresa ?? ''} side="contabilidad" />
        </span>
      </span>
      <span className="text-muted text-note">{runPeriodLabel(run, t.language)}</span>
    </button>
  )
}

type Props = { data: ReconciliationRun; tipo: 'banco' | 'ventas'; onSelect: (run: string) => void }

/** Lets the user switch to another pair of sources, or to another period of the current pair. */
export const ComparisonPicker = memo(function ComparisonPicker({ data, tipo, onSelect }: Props) {
  const t = useReconciliationTexts()
  const [open, setOpen] = useState(false)
  const runs = data.historial ?? []
  const current = runs.find(({ id }) => id === data.corrida)
  if (!current) return null
  const periods = periodChoices(runs, current)
  const sourcePairs = runs.filter((run) => run === runs.find(({ asociacion }) => asociacion === run.asociacion))

  function choose({ id }: RunEntry) {
    setOpen(false)
    onSelect(id)
  }

  return (
    <>
      <ActionButton type="button" onClick={() => setOpen(true)}>
        {t.pair('Cambiar cuenta', 'Change account')}
      </ActionButton>
      {periods.length > 1 ? (
        // On a phone, this select shrinks so that the menu beside it fits on the same line.
        <div className="@max-lg:min-w-0 @max-lg:max-w-max @max-lg:flex-1 @max-lg:basis-32 flex items-center gap-1.5 text-compact text-muted">
          <CalendarDaysIcon className="@max-lg:hidden ml-1" />
          <span className="@max-lg:hidden">{t.pair('Período', 'Period')}</span>
          <Select
            aria-label={t.pair('Elegir período de estas fuentes', 'Choose a period for these sources')}
            value={current.id}
            onChange={({ target }) => onSelect(target.value)}
            className="field h-8 w-auto rounded-compact text-compact"
          >
            {renderOptions(periods.map((run) => [run.id, runPeriodLabel(run, t.language)]))}
          </Select>
        </div>
      ) : (
        <Pill className="h-8 px-3">
          <CalendarDaysIcon />
          {runPeriodLabel(current, t.language)}
        </Pill>
      )}
      {open && (
        <Dialog
          title={t.pair('Elegí qué comparar', 'Choose what to compare')}
          subtitle={t.pair(
            'Cada comparación mantiene sus propios movimientos, período y coincidencias.',
            'Each comparison keeps its own transactions, period and matches.',
          )}
          onClose={() => setOpen(false)}
          className="max-h-[85dvh] w-[min(600px,94vw)]"
          bodyClassName="space-y-2"
        >
          {sourcePairs.map((run) => (
            <SourcePairButton
              key={run.id}
              run={run}
              sales={tipo === 'ventas'}
              isCurrent={run.asociacion === current.asociacion}
              onClick={() => choose(run)}
            />
          ))}
        </Dialog>
      )}
    </>
  )
})
