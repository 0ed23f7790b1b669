import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { DataObject, SavedRow } from '#core/api/objectRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { changedValues, initialInputTexts, isEditableField } from './fieldValues.ts'
import { SentForApprovalNotice } from './notes.tsx'
import { OBJECT_KEYS } from './objectKeys.ts'
import { RowForm } from './row/RowForm.tsx'

export function ObjectForm({ object, preview }: { object: DataObject; preview?: boolean }) {
  const t = useTexts(objectTexts)
  const can = useCan()
  const action = useAction()
  const [saved, setSaved] = useState<SavedRow>()
  const draft = useDraft(initialInputTexts(object), {
    name: `fila:${object.clave}:formulario`,
    message: t('object.leave'),
    busy: action.busy,
  })
  if (!can('editar_datos')) return <EmptyState className="h-full">{t('o.no_edit')}</EmptyState>

  function save(form: HTMLFormElement) {
    // Ignore the second click of a double click. The form may be saved and empty again by the time of that click.
    if (action.busy || (saved && !draft.changed)) return
    setSaved(undefined)
    async function send() {
      setSaved(await apiClient.createObjRow(object.clave, changedValues(draft.values)))
      // `reset` keeps text that was typed while the row was being saved. That text belongs to the next row.
      draft.reset()
      if (form.contains(document.activeElement))
        form.querySelector<HTMLElement>('input:enabled, button:enabled')?.focus()
    }
    void action.run(send, { refresh: OBJECT_KEYS, refreshInBackground: true })
  }

  return (
    <RowForm
      object={object}
      fields={object.campos.filter(isEditableField)}
      texts={draft.values}
      onChange={draft.change}
      onSubmit={save}
      disabled={preview}
    >
      <div className="col-span-full flex flex-wrap items-center gap-3 print:hidden">
        <Button type="submit" variant="dark" disabled={preview} aria-disabled={action.busy || undefined}>
          {t(action.busy ? 'object.saving' : 'o.save')}
        </Button>
        {saved?.pendiente_creado ? (
          <SentForApprovalNotice />
        ) : (
          <ActionLine error={action.error} notice={saved && t('o.saved')} scrollIntoView={!saved} />
        )}
      </div>
    </RowForm>
  )
}
