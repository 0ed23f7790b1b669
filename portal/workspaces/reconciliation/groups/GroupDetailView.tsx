import { useMemo, useState } from 'react'
import type { ReconciliationGroup } from '#core/api/bankAccountingRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import { type Movements, movementsInGroup } from '../movements.ts'
import { DialogPage } from '../run/DialogPage.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { differenceColor, sideAndDifferenceLabels } from '../selection/figures.ts'
import { MovementsTable } from '../selection/MovementsTable.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { createGroupAmountFormatter, groupHeading } from './groupLabels.ts'
import { useGroupDecisions } from './useGroupDecisions.ts'

const FULL_LINE_ON_PHONE = 'max-sm:grow'

export function GroupDetailView({ workspace, group }: RunWorkspaceProps & { group: ReconciliationGroup }) {
  const t = useReconciliationTexts()
  const { locked, exports } = workspace
  const { unreconcileGroup, editGroupTitle } = useGroupDecisions(workspace, group)
  const movements = useMemo(() => movementsInGroup(group), [group])
  const [chosen, setChosen] = useState<Movements>([])
  const names = sideAndDifferenceLabels(t)
  const formatAmount = createGroupAmountFormatter(group)
  const figures = [
    { name: names.banco, amount: group.importe_banco },
    { name: names.contabilidad, amount: group.importe_contabilidad },
    { name: names.diferencia, amount: group.diferencia, color: differenceColor(group.diferencia) },
  ]

  const tools = (
    <>
      <ActionButton
        type="button"
        variant="ghost"
        className="-ml-3"
        onClick={() => workspace.dialog.open({ mode: 'conciliaciones' })}
      >
        <ArrowLeftIcon />
        {t.pair('Volver a la lista', 'Back to list')}
      </ActionButton>
      <h3 className="wrap-anywhere min-w-0 flex-1 basis-40 font-semibold text-card">{groupHeading(group, t)}</h3>
      <ActionButton type="button" disabled={locked} onClick={editGroupTitle}>
        {t.pair('Editar título', 'Edit title')}
      </ActionButton>
    </>
  )
  const buttons = (
    <>
      {workspace.mayExport && (
        <Button
          className={FULL_LINE_ON_PHONE}
          disabled={exports.running}
          onClick={() => exports.exportGroupMovements(group)}
        >
          {t.pair('Exportar conciliación', 'Export reconciliation')}
        </Button>
      )}
      <Button
        variant="danger"
        className={FULL_LINE_ON_PHONE}
        disabled={locked || !chosen.length}
        onClick={() => unreconcileGroup(chosen)}
      >
        {t.pair('Desconciliar seleccionados', 'Unreconcile selected')} ({chosen.length})
      </Button>
      <Button variant="danger" className={FULL_LINE_ON_PHONE} disabled={locked} onClick={() => unreconcileGroup()}>
        {t.pair('Desconciliar todo', 'Unreconcile all')}
      </Button>
    </>
  )
  return (
    <DialogPage workspace={workspace} tools={tools} footer={buttons}>
      <dl className="grid @2xl:grid-cols-3 gap-2">
        {figures.map(({ name, amount, color }) => (
          <div
            key={name}
            className="@2xl:block flex items-baseline justify-between gap-3 rounded-control bg-soft px-4 py-2.5"
          >
            <dt className="text-muted text-note">{name}</dt>
            <dd className={classNames('figures text-heading', color)}>{formatAmount(amount)}</dd>
          </div>
        ))}
      </dl>
      <MovementsTable
        rows={movements}
        labels={workspace.labels}
        selected={chosen}
        onSelect={setChosen}
        disabled={locked}
      />
    </DialogPage>
  )
}
