/*
 * Lists the mail templates and edits them in one form below the list, which serves both new and
 * existing templates. `editedId` decides which: undefined means a new template. Editing copies a
 * row into the draft, saving merges the draft with the newest stored row before sending it, and
 * both saving and deleting refresh the list. The form stands outside the list's loading state, so
 * a list that is empty or fails to load does not remove it.
 */
import { useQuery } from '@tanstack/react-query'
import { type SubmitEvent, useRef, useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { createRowFetcher } from '#core/api/concurrentChanges.ts'
import type { MailTemplate, MailTemplateForm } from '#core/api/outgoingMailRecords.ts'
import { ActionButton, Button, IconButton } from '#core/ui/Button.tsx'
import { CardTitle } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { EditIcon, PlusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { templatesQuery } from '../queries.ts'

/**
 * The form of a new template, and also the state to which it returns after a save. Its scope makes
 * new templates personal unless the user chooses otherwise.
 */
const BLANK: MailTemplateForm = { name: '', subject: '', body: '', scope: 'user' }
const SCOPES = [
  { value: 'user', label: 'Personal' },
  { value: 'org', label: 'Empresa' },
]
/**
 * Shared by saving and deleting, since both change the list.
 */
const refresh = [templatesQuery.queryKey]

export function TemplatesCard({ onUse }: { onUse: (template: MailTemplate) => void }) {
  const query = useQuery(templatesQuery)
  // Undefined while the form holds a new template.
  const [editedId, setEditedId] = useState<string>()
  // The saved texts of the edited template. The draft is compared with them, so that only fields that the user has
  // changed are restored after a reload. Restoring the others would undo a colleague's later changes.
  const [initial, setInitial] = useState(BLANK)
  // The id is part of the name, so that unsaved texts of different templates are kept apart: id 7
  // gives `plantilla-correo:7`, a new template `plantilla-correo:`.
  const draft = useDraft(initial, {
    name: `plantilla-correo:${editedId ?? ''}`,
    keptAcrossViews: true,
    message: 'Si salís ahora, perdés los cambios de esta plantilla que no guardaste.',
  })
  const { run, busy, error } = useAction()
  useRestoreFocusAfterBusy(busy)
  const nameInput = useRef<HTMLInputElement>(null)

  // These three belong together: the id names the draft and selects the row to merge with,
  // `initial` is what the draft is compared with, and `fill` puts the texts in the fields.
  // Changing the id alone would compare one template with the texts of another.
  function startEditing(id: string | undefined, texts: MailTemplateForm) {
    setEditedId(id)
    setInitial(texts)
    draft.fill(texts)
  }

  // Replacing the form's content loses unsaved changes just as leaving the page does, so it goes
  // through the same question first.
  const edit = ({ id, name, subject, body, scope }: MailTemplate) =>
    draft.leave.ask(() => {
      // A template may lack a subject, but the field needs a string. Any scope except `org`
      // becomes `user`, which matches the label that the row displays.
      startEditing(id, { name, subject: subject ?? '', body, scope: scope === 'org' ? 'org' : 'user' })
      // The form is below the list, so the focus takes the user from the clicked row to the
      // fields.
      nameInput.current?.focus()
    })

  function save(event: SubmitEvent) {
    event.preventDefault()
    const fallback = 'No pudimos guardar la plantilla.'
    async function write() {
      // Sends the merged result instead of `draft.values`, so that fields which the user left
      // alone take a colleague's newer texts. For a new template, `editedId` is undefined and
      // there is no stored row to look for.
      const template = await draft.mergeWithNewest(
        createRowFetcher<MailTemplateForm>(editedId, apiClient.outgoingMailTemplates),
      )
      await apiClient.outgoingMailSaveTemplate(template)
      // Reached only if the request succeeded. After a failure, the id and the texts stay, so that
      // submitting again still updates the same template.
      setEditedId(undefined)
      setInitial(BLANK)
      draft.restart(BLANK)
    }
    return run(write, { fallback, refresh })
  }

  async function confirmDeleteMailTemplate({ id, name }: MailTemplate) {
    const message = `¿Eliminás la plantilla «${name}»?`
    // Declining ends here, before the action starts and without a request.
    if (!(await confirmDialog({ title: 'Eliminar plantilla', message, confirm: 'Eliminar', danger: true }))) return
    const fallback = 'No pudimos eliminar la plantilla.'
    // Not truthy if the deletion failed. The form then goes on editing the template, which still
    // exists.
    const deleted = await run(() => apiClient.outgoingMailDeleteTemplate(id), { fallback, refresh })
    // Keep the text in the form as an unsaved change, so that it can be saved as a new template.
    if (deleted && id === editedId) {
      // The order matters. This makes the blank form the basis of comparison and drops the deleted
      // id. The texts put back afterwards then count as changes, and the next save does not refer
      // to a row that is gone.
      startEditing(undefined, BLANK)
      draft.change(draft.values)
    }
  }

  // «Usar» stays enabled during a write because it only hands over the listed template. It passes
  // the stored texts, not unsaved edits in the form.
  const renderTemplate = (template: MailTemplate) => (
    <li key={template.id} className="flex items-center gap-1 border-t py-2.5">
      <div className="wrap-anywhere min-w-0 flex-1 pr-2">
        <p className="flex flex-wrap items-center gap-x-2 font-semibold">
          {template.name}
          <Pill>{template.scope === 'org' ? 'Empresa' : 'Personal'}</Pill>
        </p>
        {template.subject && <p className="text-muted text-note">{template.subject}</p>}
      </div>
      <ActionButton onClick={() => onUse(template)}>Usar</ActionButton>
      <IconButton label="Editar plantilla" disabled={busy} onClick={() => edit(template)}>
        <EditIcon />
      </IconButton>
      <IconButton label="Eliminar plantilla" disabled={busy} onClick={() => confirmDeleteMailTemplate(template)}>
        <TrashIcon />
      </IconButton>
    </li>
  )

  // «Cancelar» keeps the chosen scope, unlike a save: after cancelling the edit of an `org`
  // template, the blank form is still set to `org`, whereas after saving it is back to `user`.
  return (
    <section ref={focusAncestorOnRemoval}>
      <div>
        <CardTitle as="h2">Plantillas rápidas</CardTitle>
        <p className="text-muted text-note">
          Guardá mensajes frecuentes (envío de factura, recordatorio de cobro, presupuesto) para insertarlos en 1 clic.
        </p>
      </div>
      <ScreenState query={query} loading={<TableSkeleton rows={2} cols={2} compact />} retryLabel="Volver a intentar">
        {(templates) => templates.length > 0 && <ul className="border-b">{templates.map(renderTemplate)}</ul>}
      </ScreenState>
      <form onSubmit={save} className="grid grid-cols-1 gap-3">
        <h3 className="font-semibold">{editedId ? 'Editar plantilla' : 'Nueva plantilla'}</h3>
        <Field label="Nombre de la plantilla" required>
          <TextInput
            ref={nameInput}
            readOnly={busy}
            placeholder="Ej. Recordatorio de vencimiento"
            {...draft.field('name')}
          />
        </Field>
        <FilterChips label="Quién la usa" chips={SCOPES} {...draft.field('scope')} />
        <Field label="Asunto sugerido">
          <TextInput readOnly={busy} placeholder="Asunto sugerido (opcional)" {...draft.field('subject')} />
        </Field>
        <Field label="Texto de la plantilla" required>
          <TextArea
            rows={4}
            readOnly={busy}
            placeholder="Hola, te adjuntamos el comprobante correspondiente a este mes…"
            {...draft.field('body')}
          />
        </Field>
        <ActionLine error={error} />
        <div className="flex gap-2">
          <Button type="submit" variant="dark" disabled={busy}>
            <PlusIcon />
            {editedId ? 'Actualizar plantilla' : 'Guardar plantilla'}
          </Button>
          {editedId && (
            <Button
              variant="ghost"
              onClick={() => draft.leave.ask(() => startEditing(undefined, { ...BLANK, scope: draft.values.scope }))}
            >
              Cancelar
            </Button>
          )}
        </div>
      </form>
    </section>
  )
}
