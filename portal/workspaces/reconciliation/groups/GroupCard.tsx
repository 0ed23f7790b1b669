import { joinWithDots } from '#base/text.ts'
import type { ReconciliationGroup } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { movementsInGroup } from '../movements.ts'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { sideAndDifferenceLabels } from '../selection/figures.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { authorName, createGroupAmountFormatter, groupHeading } from './groupLabels.ts'
import { useGroupDecisions } from './useGroupDecisions.ts'

export function GroupCard({ workspace, group }: RunWorkspaceProps & { group: ReconciliationGroup }) {
  const t = useReconciliationTexts()
  const { unreconcileGroup, editGroupTitle, confirmGroup } = useGroupDecisions(workspace, group)
  const { confirmado, diferencia } = group
  const names = sideAndDifferenceLabels(t)
  const formatAmount = createGroupAmountFormatter(group)
  const differenceText =
    diferencia === 0 ? t.pair('Balanceada', 'Balanced') : `${names.diferencia}: ${formatAmount(diferencia)}`
  const figures = [
    [t.pair('Movimientos', 'Transactions'), formatCount(movementsInGroup(group).length, t)],
    [names.banco, formatAmount(group.importe_banco ?? 0)],
    [names.contabilidad, formatAmount(group.importe_contabilidad ?? 0)],
  ]
  return (
    <li className="grid grid-cols-1 gap-2 rounded-card border border-line px-4 py-3">
      <div className="flex flex-wrap items-start justify-between gap-x-3 gap-y-1">
        <div className="wrap-anywhere min-w-0 flex-1 basis-48">
          <h3 className="font-semibold text-card">{groupHeading(group, t)}</h3>
          <p className="text-muted text-note">
            {joinWithDots(
              group.manual ? t.pair('Manual', 'Manual') : t.pair('Por reglas', 'From rules'),
              authorName(group, t),
            )}
          </p>
        </div>
        <Pill tone={diferencia !== 0 ? 'warn' : confirmado ? 'ok' : 'neutral'} className="figures">
          {confirmado ? differenceText : t.pair('Por revisar', 'To review')}
        </Pill>
      </div>
      <div className="flex flex-wrap items-end justify-between gap-x-4 gap-y-2">
        <dl className="flex flex-wrap gap-x-2 gap-y-1 @2xl:gap-x-5">
          {figures.map(([name, figure]) => (
            <div key={name} className="@2xl:not-first:min-w-32 @2xl:not-first:text-right">
              <dt className="text-caption text-muted">{name}</dt>
              <dd className="figures font-semibold">{figure}</dd>
            </div>
          ))}
        </dl>
        <div className="flex flex-wrap gap-1.5">
          <ActionButton type="button" size="sm" onClick={() => workspace.dialog.open({ mode: 'detalle', group })}>
            {t.pair('Ver detalle', 'View details')}
          </ActionButton>
          <ActionButton type="button" size="sm" disabled={workspace.locked} onClick={editGroupTitle}>
            {t.pair('Editar título', 'Edit title')}
          </ActionButton>
          <ActionButton
            type="button"
            size="sm"
            variant={confirmado ? 'outline' : 'secondary'}
            disabled={workspace.locked}
            onClick={() => (confirmado ? unreconcileGroup() : confirmGroup())}
          >
            {confirmado ? t.pair('Desconciliar', 'Unreconcile') : t.pair('Confirmar coincidencia', 'Confirm match')}
          </ActionButton>
        </div>
      </div>
    </li>
  )
}
