import { type FormEvent, useEffect, useId, useState } from 'react'
import { useFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmActivity, CrmDeal } from '#core/api/crm.ts'
import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { TrashIcon } from '#locale/brivokUiIcons.ts'
import { CRM_KEYS } from '#workspaces/shared/crm.ts'
import { WriteNotice } from '#workspaces/shared/page/Notices.tsx'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'
import { useActivityDraft } from './ActivityForm.tsx'
import { DealFields } from './DealFields.tsx'
import { changedFields, type DealTarget, dealBody, draftOf } from './dealDraft.ts'
import { FollowUp } from './FollowUp.tsx'

const ARCHIVE_QUESTION = {
  title: 'Archivar oportunidad',
  message: 'La oportunidad dejará de aparecer en el pipeline activo. Sus actividades históricas se conservan.',
  confirm: 'Archivar',
}

export type SavedDeal = Pick<CrmDeal, 'title' | 'stage' | 'currency'>

const ACTIVITY_FIRST = 'Guardá primero la actividad que empezaste, o borrala.'

type Props = {
  /** The deal to show. It fills the fields only once, so use another `key` for another deal. */
  deal: DealTarget
  defaultCurrency: string
  canEdit: boolean
  activities: readonly CrmActivity[]
  onClose: () => void
  /**
   * Called after the pipeline has been refetched, with the deal as it was sent, or with undefined if it was archived.
   */
  onSaved: (deal?: SavedDeal) => void
}

export function DealDrawer({ deal, defaultCurrency, canEdit, activities, onClose, onSaved }: Props) {
  const stored = deal.id === undefined ? undefined : deal
  const [opened] = useState(() => draftOf(deal, defaultCurrency))
  const draft = useDraft(opened, { name: `pipeline:${deal.id ?? ''}`, warnOnLeave: false })
  const activity = useActivityDraft(deal.id, { name: deal.id && `actividad-pipeline:${deal.id}`, warnOnLeave: false })
  const hasUnsavedActivity = Boolean(activity.values.title.trim() || activity.values.body.trim())
  const writes = useWrites(CRM_KEYS)
  useFocusAfterBusy(writes.disabled)
  const { error, dismiss } = writes
  const isHeeded = error === ACTIVITY_FIRST && !hasUnsavedActivity
  useEffect(() => {
    if (isHeeded) dismiss()
  }, [isHeeded, dismiss])
  const formId = useId()
  const leave = useLeaveCheck({
    changed: canEdit && (hasUnsavedActivity || draft.changed),
    // If the drawer could close while saving, a rejected save would lose its error message and the typed text.
    busy: writes.busy,
    message: 'Si salís ahora, perdés los cambios de esta oportunidad que no guardaste.',
  })

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const body = dealBody(draft.values)
    if (!body) return
    if (!body.title) {
      // The title is the first field.
      event.currentTarget.querySelector('input')?.focus()
      return writes.showError('Indicá un título para la oportunidad.')
    }
    // The drawer closes after the save, which would discard an unsaved activity.
    if (hasUnsavedActivity) return writes.showError(ACTIVITY_FIRST)
    const change = stored && changedFields(opened, body)
    if (change && !Object.keys(change).length) return onClose()
    const send = () => (change ? apiClient.crmUpdateDeal(stored.id, change) : apiClient.crmCreateDeal(body))
    if (await writes.run('save', send, undefined, 'No pudimos guardar la oportunidad.')) onSaved(body)
  }

  async function archive(id: string) {
    if (!(await confirmDialog(ARCHIVE_QUESTION))) return
    const send = () => apiClient.crmArchiveDeal(id)
    if (await writes.run('archive', send, undefined, 'No pudimos archivar la oportunidad.')) onSaved()
  }

  const buttons = (
    <>
      {stored && (
        <Button
          variant="danger"
          disabled={writes.disabled}
          onClick={() => archive(stored.id)}
          className="mr-auto max-sm:px-2"
        >
          <TrashIcon className="max-sm:hidden" />
          Archivar
        </Button>
      )}
      <Button variant="ghost" disabled={writes.busy} onClick={() => leave.ask(onClose)}>
        Cancelar
      </Button>
      <Button type="submit" form={formId} variant="dark" disabled={writes.disabled}>
        {writes.busy ? 'Guardando…' : stored ? 'Guardar cambios' : 'Crear oportunidad'}
      </Button>
    </>
  )

  return (
    <DetailDrawer
      open
      onOpenChange={() => leave.ask(onClose)}
      title={stored ? stored.title || 'Oportunidad' : 'Nueva oportunidad'}
      subtitle={stored ? stored.customerName : 'Cargá los datos comerciales y el monto estimado'}
      footer={canEdit && buttons}
      outcome={<WriteNotice writes={writes} />}
    >
      <form id={formId} onSubmit={save} className="grid grid-cols-1 gap-4">
        <DealFields draft={draft} disabled={!canEdit || writes.busy} isNew={!stored} />
      </form>
      {stored && <FollowUp deal={stored} activities={activities} canEdit={canEdit} draft={activity} />}
    </DetailDrawer>
  )
}
