import { useId, useState } from 'react'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { type Texts, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { RuleExplanation, type RuleProps } from './RuleExplanation.tsx'

function ruleResultText({ rule: { cruces }, review }: RuleProps, t: Texts) {
  if (review) return t.pair('Necesitamos revisar los datos', 'Source data needs review')
  if (!cruces) return t.pair('Sin coincidencias por ahora', 'No matches yet')
  return t.pair('{n} {n|coincidencia encontrada|coincidencias encontradas}', '{n} {n|match|matches} found', {
    n: formatNumber(cruces),
  })
}

export function RuleCard({ number, ...props }: RuleProps & { number: number }) {
  const t = useReconciliationTexts()
  const [open, setOpen] = useState(false)
  const bodyId = useId()
  const { titulo } = props.rule
  const view = t.pair('Ver explicación', 'View explanation')
  return (
    <li>
      <button
        type="button"
        aria-expanded={open}
        aria-controls={bodyId}
        aria-label={`${view}: ${titulo}`}
        onClick={() => setOpen(!open)}
        className="group flex w-full items-center gap-3 rounded-card px-4 py-3 text-left -outline-offset-2"
      >
        <span className="grid size-7 shrink-0 place-items-center rounded-compact bg-accent-soft text-accent text-pill">
          {number}
        </span>
        <span className="wrap-anywhere grid min-w-0 flex-1">
          <span className="font-semibold group-hover:text-accent">{titulo}</span>
          <span className="text-caption text-muted">{ruleResultText(props, t)}</span>
        </span>
        <span className="@max-xl:hidden text-caption text-muted">
          {open ? t.pair('Cerrar detalle', 'Close details') : view}
        </span>
        <ChevronDownIcon className={`text-muted transition-transform ${open ? 'rotate-180' : ''}`} />
      </button>
      <div id={bodyId}>{open && <RuleExplanation {...props} />}</div>
    </li>
  )
}
