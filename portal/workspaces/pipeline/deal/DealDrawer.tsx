/*
 * Shows one deal in a drawer, where it can be created, edited or archived, together with a second
 * draft for an activity of a stored deal. The typed values live in `draft`; saving turns them into
 * a request body, compares it with the values of the first render and sends only the differences.
 * Saving and archiving both run through `writes`, whose busy flag disables the buttons and fields
 * and whose result is shown in the drawer. After a successful write the parent is told through
 * `onSaved`, whereas cancelling goes through the leave check.
 */
import { type FormEvent, useEffect, useId, useState } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmActivity, CrmDeal } from '#core/api/crm.ts'
import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { TrashIcon } from '#locale/brivokUiIcons.ts'
import { CRM_KEYS } from '#workspaces/shared/crm.ts'
import { WriteResultAlert } from '#workspaces/shared/page/PageAlerts.tsx'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'
import { assertStageUnchanged } from '../useQuickActions.ts'
import { useActivityDraft } from './ActivityForm.tsx'
import { DealActivities } from './DealActivities.tsx'
import { DealFields } from './DealFields.tsx'
import { pickChangedFields, type StoredOrNewDeal, toDealBody, toDealDraft } from './dealDraft.ts'

const ARCHIVE_DIALOG = {
  title: 'Archivar oportunidad',
  message: 'La oportunidad dejará de aparecer en el pipeline activo. Sus actividades históricas se conservan.',
  confirm: 'Archivar',
}

export type SavedDeal = Pick<CrmDeal, 'title' | 'stage' | 'currency'>

/**
 * Kept as a constant because the drawer recognizes this error by comparing its text, and dismisses
 * it once the activity is blank again.
 */
const UNSAVED_ACTIVITY_ERROR = 'Guardá primero la actividad que empezaste, o borrala.'

type Props = {
  /** The deal to show. The fields are filled only once, so use another `key` for another deal. */
  deal: StoredOrNewDeal
  /**
   * Used only if the deal has no currency of its own, as with a new deal.
   */
  defaultCurrency: string
  /**
   * If false, the fields are disabled, the footer with its buttons is left out and leaving asks
   * nothing.
   */
  canEdit: boolean
  activities: readonly CrmActivity[]
  onClose: () => void
  /**
   * Called after the pipeline has been refetched, with the deal as it was sent, or with undefined if it was archived.
   */
  onSaved: (deal?: SavedDeal) => void
}

export function DealDrawer({ deal, defaultCurrency, canEdit, activities, onClose, onSaved }: Props) {
  // A new deal has no `id`, so `storedDeal` is undefined exactly while a deal is being created.
  // The title, the buttons, the activities and the choice between create and update depend on it.
  const storedDeal = deal.id === undefined ? undefined : deal
  // The initializer runs only on the first render, so these values stay the baseline for `save`
  // even if a refetch passes a newer `deal`. If the baseline moved while the typed values stayed,
  // a colleague's new notes would look like a change by this user and be overwritten with the old
  // ones.
  const [initialValues] = useState(() => toDealDraft(deal, defaultCurrency))
  const draft = useDraft(initialValues, {
    name: `pipeline:${deal.id ?? ''}`,
    warnOnLeave: false,
    relatedData: storedDeal?.stage,
    // Remember the stage that the drawer showed when it opened, even if the user types nothing. Archiving the deal
    // checks it.
    hasProposal: true,
  })
  const activityDraft = useActivityDraft(deal.id, {
    name: deal.id && `actividad-pipeline:${deal.id}`,
    warnOnLeave: false,
  })
  // Only the title and the body count as a started activity, and spaces alone do not.
  const hasUnsavedActivity = Boolean(activityDraft.values.title.trim() || activityDraft.values.body.trim())
  const writes = useWrites(CRM_KEYS)
  useRestoreFocusAfterBusy(writes.busy)
  const { error, dismiss } = writes
  const isErrorObsolete = error === UNSAVED_ACTIVITY_ERROR && !hasUnsavedActivity
  useEffect(() => {
    if (isErrorObsolete) dismiss()
  }, [isErrorObsolete, dismiss])
  const formId = useId()
  const leave = useLeaveCheck({
    changed: canEdit && (hasUnsavedActivity || draft.changed),
    // Keep the drawer open while saving. If it closed and the save failed, the error message and the typed text would
    // be lost.
    busy: writes.busy,
    message: 'Si salís ahora, perdés los cambios de esta oportunidad que no guardaste.',
  })

  // The order of the checks matters. The one for a started activity comes before the one for an
  // unchanged deal, which closes the drawer and would lose the activity's text.
  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const body = toDealBody(draft.values)
    // The body is undefined while the amount is invalid. Nothing is sent then, and the drawer
    // stays open with the typed values.
    if (!body) return
    if (!body.title) {
      // Move focus to the title, which is the first field.
      event.currentTarget.querySelector('input')?.focus()
      return writes.showError('Indicá un título para la oportunidad.')
    }
    // Saving closes the drawer, which would discard an unsaved activity.
    if (hasUnsavedActivity) return writes.showError(UNSAVED_ACTIVITY_ERROR)
    // For a new deal `change` is undefined, which makes `send` create the deal from the whole
    // body. For a stored deal it is an object, possibly an empty one.
    const change = storedDeal && pickChangedFields(initialValues, body)
    // Both sides are compared after trimming and rounding, so a space added after the title is no
    // change and needs no request.
    if (change && !Object.keys(change).length) return onClose()
    const send = async () => {
      if (!change) return apiClient.crmCreateDeal(body)
      // The check costs a request and matters only if the stage itself is sent. Edited notes can
      // be saved although a colleague has moved the deal, and the colleague's stage is kept.
      if (change.stage) await assertStageUnchanged(storedDeal, draft.snapshot)
      return apiClient.crmUpdateDeal(storedDeal.id, change)
    }
    if (await writes.run('save', send, undefined, 'No pudimos guardar la oportunidad.')) onSaved(body)
  }

  // The user confirms first, so that the stage is read right before archiving. It is compared with
  // the one in `draft.snapshot`, which the check updates, so a second attempt after the error can
  // succeed.
  async function archive(shown: CrmDeal) {
    if (!(await confirmDialog(ARCHIVE_DIALOG))) return
    async function send() {
      await assertStageUnchanged(shown, draft.snapshot)
      return apiClient.crmArchiveDeal(shown.id)
    }
    if (await writes.run('archive', send, undefined, 'No pudimos archivar la oportunidad.')) onSaved()
  }

  const buttons = (
    <>
      {storedDeal && (
        <Button
          variant="danger"
          disabled={writes.busy}
          onClick={() => archive(storedDeal)}
          className="mr-auto max-sm:px-2"
        >
          <TrashIcon className="max-sm:hidden" />
          Archivar
        </Button>
      )}
      <Button variant="ghost" disabled={writes.busy} onClick={() => leave.ask(onClose)}>
        Cancelar
      </Button>
      <Button type="submit" form={formId} variant="dark" disabled={writes.busy}>
        {writes.busy ? 'Guardando…' : storedDeal ? 'Guardar cambios' : 'Crear oportunidad'}
      </Button>
    </>
  )

  return (
    <DetailDrawer
      open
      onOpenChange={() => leave.ask(onClose)}
      title={storedDeal ? storedDeal.title || 'Oportunidad' : 'Nueva oportunidad'}
      subtitle={storedDeal ? storedDeal.customerName : 'Cargá los datos comerciales y el monto estimado'}
      footer={canEdit && buttons}
      outcome={<WriteResultAlert writes={writes} />}
    >
      <form id={formId} onSubmit={save} className="grid grid-cols-1 gap-4">
        <DealFields draft={draft} disabled={!canEdit || writes.busy} isNew={!storedDeal} />
      </form>
      {storedDeal && (
        <DealActivities deal={storedDeal} activities={activities} canEdit={canEdit} draft={activityDraft} />
      )}
    </DetailDrawer>
  )
}
