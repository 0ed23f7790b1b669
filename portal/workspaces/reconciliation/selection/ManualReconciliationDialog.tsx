import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Field, LABEL_CLASS } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useGroups } from '../groups/useGroups.ts'
import { idsBySide, movementsInGroup, removeMovements } from '../movements.ts'
import { DialogPage } from '../run/DialogPage.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { type Tally, trySumMovements } from '../totals.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { EXISTING_GROUP, ExistingGroupFields } from './ExistingGroupFields.tsx'
import { labeledTotals } from './figures.ts'
import { MovementsTable } from './MovementsTable.tsx'
import { StaleSelectionWarning } from './SelectionWarnings.tsx'

function SelectionSummary({ workspace, sums }: RunWorkspaceProps & { sums: Tally }) {
  const t = useReconciliationTexts()
  const selected = {
    key: 'count',
    name: t.pair('Seleccionados', 'Selected'),
    amount: formatCount(workspace.selection.rows.length, t),
    color: undefined,
  }
  return (
    <section className="grid content-start gap-2 rounded-card bg-soft p-4">
      <h3 className={LABEL_CLASS}>{t.pair('Resumen', 'Summary')}</h3>
      <dl className="grid gap-1.5">
        {[selected, ...labeledTotals(sums, t)].map(({ key, name, amount, color }) => (
          <div key={key} className="flex justify-between gap-3 border-line last:border-t last:pt-1.5">
            <dt className="text-muted">{name}</dt>
            <dd className={classNames('figures font-semibold', color)}>{amount}</dd>
          </div>
        ))}
      </dl>
      {Boolean(sums.totals?.diferencia) && (
        <p className="text-note text-warn">
          {t.pair(
            'Esta selección tiene diferencia. Al confirmarla, la diferencia queda visible; no se ajusta ningún importe.',
            'This selection has a difference. Confirming keeps the difference visible; no amounts are adjusted.',
          )}
        </p>
      )}
      <ActionLine error={sums.problem} />
    </section>
  )
}

/**
 * Reconciles the selected movements as a new group, or adds them to a confirmed one, even if the totals of both sides
 * differ.
 */
export function ManualReconciliationDialog({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { selection, decision } = workspace
  const { rows } = selection
  const [title, setTitle] = useState('')
  /** The id of the existing group, or an empty text for a new one. */
  const [groupId, setGroupId] = useState('')
  const groups = useGroups(workspace, { onlyConfirmed: true })
  const offered = groups.query.error ? [] : (groups.query.data?.grupos.filter(({ confirmado }) => confirmado) ?? [])
  const group = offered.find(({ id }) => id === groupId)
  const sums = group ? trySumMovements([...rows, ...movementsInGroup(group)], selection.sign) : selection.tally
  const ready = rows.length > 0 && !workspace.locked && !selection.isStale && (!groupId || group)

  function reconcile() {
    if (!ready) return
    const target = group ? { grupo: group.id, revision_grupo: group.revision_grupo } : { titulo: title }
    void workspace.submitDecision({
      accion: 'conciliar_manual',
      ...idsBySide(rows),
      ...target,
      revision_fuente: selection.revision,
    })
  }

  function chooseKind(kind: string) {
    setGroupId(kind === EXISTING_GROUP ? (offered[0]?.id ?? EXISTING_GROUP) : '')
    setTitle('')
  }

  const buttons = (
    <>
      <Button variant="ghost" disabled={decision.busy} onClick={workspace.dialog.close}>
        {t.pair('Cancelar', 'Cancel')}
      </Button>
      <Button variant="dark" disabled={!ready} onClick={reconcile}>
        {decision.busy ? t.pair('Guardando…', 'Saving…') : t.pair('Marcar como conciliados', 'Mark as reconciled')}
      </Button>
    </>
  )
  return (
    <DialogPage workspace={workspace} footer={buttons}>
      {selection.isStale && <StaleSelectionWarning />}
      <div className="grid @2xl:grid-cols-2 items-start gap-x-6 gap-y-4">
        <SelectionSummary workspace={workspace} sums={sums} />
        <div className="grid min-w-0 grid-cols-1 gap-3">
          <Field label={t.pair('Tipo de conciliación', 'Reconciliation type')}>
            <Select value={groupId ? EXISTING_GROUP : 'new'} onChange={({ target }) => chooseKind(target.value)}>
              <option value="new">{t.pair('Nueva conciliación', 'New reconciliation')}</option>
              <option value={EXISTING_GROUP}>
                {t.pair('Agregar a una conciliación existente', 'Add to an existing reconciliation')}
              </option>
            </Select>
          </Field>
          {groupId ? (
            <ExistingGroupFields groups={groups} offered={offered} chosen={group} onChoose={setGroupId} />
          ) : (
            <Field label={t.pair('Título (opcional)', 'Title (optional)')}>
              <TextInput
                autoFocus
                value={title}
                onChange={setTitle}
                maxLength={80}
                // Ignore the Enter key that opened the dialog and is still held down.
                onKeyDown={({ key, repeat }) => key === 'Enter' && !repeat && reconcile()}
                placeholder={t.pair('Ej.: Gastos bancarios', 'For example: Bank fees')}
              />
            </Field>
          )}
        </div>
      </div>
      <section className="space-y-2">
        <h3 className={LABEL_CLASS}>{t.pair('Movimientos a conciliar', 'Transactions to reconcile')}</h3>
        <MovementsTable
          rows={rows}
          labels={workspace.labels}
          disabled={decision.busy}
          onRemove={(row) => selection.change(removeMovements(rows, [row]))}
        />
      </section>
    </DialogPage>
  )
}
