import { useState } from 'react'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { Overline } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import type { MatchedGroup, Reconciliation } from './normaliseReconciliationCard.ts'

/** Formats a date as "5/3". */
function formatDayAndMonth(date: string) {
  const [, month, day] = /^\d{4}-(\d\d)-(\d\d)/.exec(date) ?? []
  return day ? `${Number(day)}/${Number(month)}` : MISSING
}

export function UnmatchedMovementsView(reconciliation: Reconciliation) {
  const [shown, setShown] = useState<'a' | 'b'>(reconciliation.a.pending.length ? 'a' : 'b')
  const { pending } = reconciliation[shown]
  return (
    <>
      <div className="flex flex-wrap items-center gap-1.5">
        {(['a', 'b'] as const).map((side) => (
          <ToggleChip key={side} pressed={side === shown} onClick={() => setShown(side)}>
            {reconciliation[side].label} · {formatNumber(reconciliation[side].unpaired)}
          </ToggleChip>
        ))}
        <p className="@md:ml-auto text-caption text-muted">Principales importes sin cruzar</p>
      </div>
      {pending.length ? (
        <CardRows>
          {pending.map(({ date, text, isCode, detail, amount }, index) => (
            <CardRow
              key={index}
              lead={
                <span className="figures w-9 shrink-0 text-muted text-note leading-5">{formatDayAndMonth(date)}</span>
              }
              title={
                <span className={isCode ? 'font-medium text-caption text-muted' : 'font-medium'}>
                  {text || 'Sin descripción'}
                </span>
              }
              facts={detail}
              figure={amount || MISSING}
            />
          ))}
        </CardRows>
      ) : (
        <CardNote>
          {reconciliation[shown].unpaired > 0
            ? 'Acá no tenemos el detalle de estos movimientos.'
            : 'No quedó ningún movimiento sin cruzar de este lado.'}
        </CardNote>
      )}
    </>
  )
}

function MatchedGroupDetails({ label, group: { count, amount, movements } }: { label: string; group: MatchedGroup }) {
  const unlisted = count - movements.length
  return (
    <div className="space-y-1 text-compact">
      <div className="flex flex-wrap items-baseline justify-between gap-x-3">
        <Overline>{count > 1 ? `${label} · ${formatNumber(count)} mov.` : label}</Overline>
        {count > 1 && amount && <p className="figures text-muted text-note">{amount} total</p>}
      </div>
      {movements.map((movement, index) => (
        <div key={index}>
          <p className="flex justify-between gap-3 *:whitespace-nowrap *:tabular-nums">
            <span className="text-muted">{formatDayAndMonth(movement.date)}</span>
            <span className="font-semibold">{movement.amount || MISSING}</span>
          </p>
          {movement.text && <p>{movement.isCode ? `Ref. ${movement.text}` : movement.text}</p>}
          {movement.detail && <p className="text-muted text-note">{movement.detail}</p>}
        </div>
      ))}
      {unlisted > 0 && <CardNote>y {formatNumber(unlisted)} más</CardNote>}
    </div>
  )
}

export function MatchExamplesView({ examples, a, b }: Reconciliation) {
  return examples.map((example, index) => (
    <div key={index} className="space-y-2 rounded-control bg-soft p-3">
      <p className="flex gap-2 font-semibold text-compact">
        <CheckIcon className="text-ok" />
        {example.reason}
      </p>
      <div className="grid @xl:grid-cols-2 grid-cols-1 gap-3 @xl:divide-x divide-line @xl:*:first:pr-3">
        <MatchedGroupDetails label={a.label} group={example.a} />
        <MatchedGroupDetails label={b.label} group={example.b} />
      </div>
    </div>
  ))
}
