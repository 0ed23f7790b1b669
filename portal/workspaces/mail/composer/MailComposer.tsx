import { useQuery } from '@tanstack/react-query'
import { type SubmitEvent, useEffect, useRef } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { useSaveTextForRecovery } from '#kit/unsaved/recovery.ts'
import type { MailForm } from '#messages/mailForm.ts'
import { InvoiceAttachments } from '../attachments/InvoiceAttachments.tsx'
import { senderOptions } from '../mailboxes.ts'
import { statusQuery, templatesQuery } from '../queries.ts'
import { addSignatureIfMissing, applyTemplateToForm, type ComposeState, isBlankMail, isChanged } from './composition.ts'
import { HEADER_FIELD_CLASS, HEADER_LABEL_CLASS, RecipientFields } from './RecipientFields.tsx'
import { mailRecoveryIdFor } from './recovery.ts'
import type { Composer } from './useComposer.ts'

type Props = {
  composition: ComposeState
  composer: Composer
  onSave: () => void
  onCancel: () => void
}

/** Replaces the text of a field through the browser's own editing command, so that the user can undo it. */
function replaceTextWithUndo(field: HTMLInputElement | HTMLTextAreaElement | null | undefined, text: string) {
  if (!field || field.value === text) return
  field.focus()
  field.select()
  document.execCommand('insertText', false, text)
}

type InsertionControlsProps = Pick<Props, 'composition' | 'composer'> & {
  onInsert: (texts: Partial<Pick<MailForm, 'subject' | 'body'>>) => void
}

function InsertionControls({ composition: { form }, composer: { signature }, onInsert }: InsertionControlsProps) {
  const { data: templates = [] } = useQuery(templatesQuery)
  function applyTemplate(id: string) {
    const template = templates.find((each) => each.id === id)
    if (template) onInsert(applyTemplateToForm(form, template, signature))
  }
  return (
    <div className="flex gap-2 empty:hidden">
      {templates.length > 0 && (
        <Select
          aria-label="Insertar plantilla rápida"
          placeholder="Insertar plantilla…"
          value=""
          onChange={({ target }) => applyTemplate(target.value)}
          className="field h-8 w-auto rounded-compact text-compact"
        >
          {renderOptions(templates.map(({ id, name }) => [id, name]))}
        </Select>
      )}
      {signature?.text.trim() && (
        <ActionButton
          type="button"
          onClick={() => onInsert({ body: addSignatureIfMissing(form.body, signature.text) })}
        >
          Insertar firma
        </ActionButton>
      )}
    </div>
  )
}

/** The form for writing a mail. It only saves the mail for review, and never sends it. */
export function MailComposer(props: Props) {
  const { composition, composer, onSave, onCancel } = props
  const { data: status } = useQuery(statusQuery)
  const { key, base, form, extraAttachments } = composition
  const { edit, saving, savesAsNew } = composer
  useSaveTextForRecovery(mailRecoveryIdFor(key), () =>
    isChanged(composition) && !isBlankMail(composition, composer.signature)
      ? { base, form, extraAttachments }
      : undefined,
  )
  const formElement = useRef<HTMLFormElement>(null)
  const saveLabel = savesAsNew ? 'Guardar como borrador nuevo' : 'Guardar para revisar'
  const keptAttachments = base?.attachments.length ?? 0

  // Focus the recipient or, if it is already filled in, the message, with the cursor above the signature.
  useEffect(() => {
    const message = formElement.current?.querySelector('textarea')
    const to = formElement.current?.querySelector<HTMLInputElement>('[name=to]')
    message?.setSelectionRange(0, 0)
    ;(to?.value ? message : to)?.focus({ preventScroll: true })
    formElement.current?.closest('section')?.scrollIntoView({ block: 'nearest' })
  }, [])

  useRestoreFocusAfterBusy(saving)

  function replaceSubjectAndBody({ subject, body }: Partial<MailForm>) {
    if (subject !== undefined)
      replaceTextWithUndo(formElement.current?.querySelector<HTMLInputElement>('[name=subject]'), subject)
    if (body !== undefined) replaceTextWithUndo(formElement.current?.querySelector('textarea'), body)
  }

  function submit(event: SubmitEvent) {
    event.preventDefault()
    onSave()
  }

  return (
    <form ref={formElement} onSubmit={submit}>
      <fieldset disabled={saving} className="grid min-w-0 grid-cols-1 gap-2.5">
        <div className="mb-1.5 flex flex-wrap items-center justify-between gap-x-4 gap-y-2.5">
          <div>
            <h2 className="text-heading">{base ? 'Editar borrador' : 'Nuevo correo'}</h2>
            <p className="text-muted text-note">Guardalo para revisar el mensaje completo antes de enviarlo.</p>
          </div>
          <InsertionControls composition={composition} composer={composer} onInsert={replaceSubjectAndBody} />
        </div>
        <Field label="Desde" className={HEADER_FIELD_CLASS} labelClassName={HEADER_LABEL_CLASS}>
          <Select
            aria-label="Cuenta para enviar"
            value={form.provider}
            onChange={({ target }) => edit({ provider: target.value })}
          >
            {renderOptions(senderOptions(status, form.provider).map(({ id, label }) => [id, label]))}
          </Select>
        </Field>
        <RecipientFields form={form} onChange={edit} />
        <Field label="Asunto" className={HEADER_FIELD_CLASS} labelClassName={HEADER_LABEL_CLASS}>
          <TextInput
            name="subject"
            required
            placeholder="¿De qué trata el correo?"
            value={form.subject}
            onChange={(subject) => edit({ subject })}
          />
        </Field>
        <TextArea
          aria-label="Mensaje"
          required
          placeholder="Escribí tu mensaje…"
          // The height for browsers that cannot adapt the field to its text, such as Safari before 26. Other browsers
          // ignore it.
          rows={form.body.split('\n').length + 3}
          value={form.body}
          onChange={(body) => edit({ body })}
          className="field-sizing-content mt-1 min-h-56 resize-none px-4 py-3 text-reading"
        />
        <InvoiceAttachments composition={composition} onAttach={composer.attachInvoicePdf} onDetach={composer.detach} />
        {keptAttachments > 0 && (
          <p className="text-muted text-note">{`Conservamos los ${keptAttachments} adjuntos del borrador.`}</p>
        )}
        <ActionLine error={composer.saveError} />
        <div className="mt-1.5 flex flex-wrap gap-2 border-t pt-4">
          <Button type="submit" variant="dark">
            {saving ? 'Guardando…' : saveLabel}
          </Button>
          <Button variant="ghost" onClick={onCancel}>
            Cancelar
          </Button>
        </div>
      </fieldset>
    </form>
  )
}
