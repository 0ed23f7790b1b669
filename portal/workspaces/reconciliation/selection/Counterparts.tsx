import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { joinFacts } from '#base/text.ts'
import type { ReconciliationMovement } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { daysBetween } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatTypedCents } from '#locale/formatNumbers.ts'
import { worktableRowKey } from '../movements.ts'
import { movementsQuery } from '../queries.ts'
import type { InWorkspace, Workspace } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../texts.ts'
import { tally } from '../totals.ts'
import { emptyWorktableState } from '../worktable/worktableState.ts'

const MOST_OFFERED = 3
/** Somebody who selects row by row is not looked after at every step. */
const PAUSE_MS = 300

/** The pending movements that would each close the selection to the cent, the nearest in time first. */
function useCounterparts({ run, selection: { rows, sign, tally: sums } }: Workspace) {
  const difference = sums.totals?.diferencia ?? 0
  const [sought, setSought] = useState(0)
  useEffect(() => {
    const timer = setTimeout(() => setSought(difference), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [difference])

  const tabla = JSON.stringify({ ...emptyWorktableState(), buscar: formatTypedCents(Math.abs(sought)) })
  const { data } = useQuery({
    ...movementsQuery(run, { origen: 'pendientes', tabla, pagina: 1, solo_pendientes: false }),
    enabled: sought !== 0,
  })
  const [first] = rows
  if (!first || !difference || sought !== difference) return []

  const chosen = new Set(rows.map(worktableRowKey))
  const daysAway = ({ fecha }: ReconciliationMovement) => Math.abs(daysBetween(first.fecha, fecha))
  return (data?.filas ?? [])
    .filter((row) => !row.grupo && !chosen.has(worktableRowKey(row)))
    .filter((row) => tally([...rows, row], sign).totals?.diferencia === 0)
    .sort((a, b) => daysAway(a) - daysAway(b))
    .slice(0, MOST_OFFERED)
}

type Props = InWorkspace & { onAdd: (row: ReconciliationMovement) => void }

export function Counterparts({ workspace, onAdd }: Props) {
  const t = useReconciliationTexts()
  const counterparts = useCounterparts(workspace)
  if (!counterparts.length) return null
  return (
    <div className="flex w-full flex-wrap items-center gap-1.5">
      <span className="text-muted">{t.pair('Cierra exacto con', 'Balances exactly with')}</span>
      {counterparts.map((row) => (
        <ActionButton
          key={worktableRowKey(row)}
          type="button"
          size="sm"
          title={row.concepto}
          onClick={() => onAdd(row)}
          className="max-w-full"
        >
          <PlusIcon />
          <span className="truncate">{joinFacts(formatDate(row.fecha), workspace.labels[row.lado], row.concepto)}</span>
        </ActionButton>
      ))}
    </div>
  )
}
