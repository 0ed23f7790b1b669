import { memo, useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { findObligationState, nextObligationState, OBLIGATION_STATES } from './firmRules.ts'
import type { FilingObligation, ObligationState } from './records.ts'

const STATE_CLASSES: Record<ObligationState, string> = {
  faltante: 'bg-bad-soft text-bad',
  // Use no background. In a theme with a green accent, a filled tile would look like a finished filing.
  recibido: 'border-accent/40 text-accent',
  en_proceso: 'bg-warn-soft text-warn',
  listo: 'bg-ok-soft/50 text-ok',
  presentado: 'border-ok/40 bg-ok-soft font-bold text-ok',
  no_aplica: 'bg-soft text-muted',
}

const OPTIONS = renderOptions(OBLIGATION_STATES.map(({ value, label }) => [value, label]))

type Props = {
  obligation: FilingObligation
  company: string
  /** Whether a change of this filing is being saved. */
  saving: boolean
  onChange: (obligation: FilingObligation, state: ObligationState) => unknown
}

/**
 * Shows a filing and changes its state. None of its texts is truncated, because with hundreds of tiles, truncated texts
 * slow down every change of color.
 */
export const ObligationTile = memo(function ObligationTile({ obligation, company, saving, onChange }: Props) {
  const { corto, titulo, estado } = obligation
  const knownState = findObligationState(estado)
  const selectId = useId()
  return (
    <div
      data-state={estado}
      aria-busy={saving}
      className={classNames(
        'flex min-w-0 flex-col rounded-control border border-transparent aria-busy:opacity-65',
        knownState ? STATE_CLASSES[knownState.value] : 'border-line',
      )}
    >
      <button
        type="button"
        aria-label={`${corto} Día ${obligation.dia_sugerido} ${titulo} para ${company}`}
        aria-describedby={selectId}
        onClick={() => onChange(obligation, nextObligationState(estado))}
        className="flex grow flex-col gap-0.5 rounded-t-control px-2.5 pt-2 pb-1.5 text-left -outline-offset-2 hover:bg-hover"
      >
        <span className="flex w-full items-baseline justify-between gap-2">
          <span className="wrap-anywhere font-bold text-compact">{corto}</span>{' '}
          <span className="figures shrink-0 text-caption">Día {obligation.dia_sugerido}</span>
        </span>{' '}
        <span className="wrap-anywhere font-medium text-caption text-ink">{titulo}</span>
      </button>
      <div className="flex flex-wrap items-center gap-x-1 border-current/15 border-t pr-2.5 text-caption">
        <Select
          id={selectId}
          aria-label={`Estado de ${titulo} para ${company}`}
          value={estado}
          placeholder="Sin estado"
          onChange={({ target }) => onChange(obligation, target.value as ObligationState)}
          className="h-7.5 shrink-0 gap-1 rounded-bl-control pr-1 pl-2.5 -outline-offset-2 *:overflow-visible hover:bg-hover"
        >
          {OPTIONS}
        </Select>
        <span
          className={classNames(
            'ml-auto whitespace-nowrap py-1 font-medium',
            obligation.con_datos_en_brivok ? 'text-ok' : '@max-3xl:hidden text-muted',
          )}
        >
          {obligation.con_datos_en_brivok ? 'Con datos' : knownState?.label}
        </span>
      </div>
    </div>
  )
})
