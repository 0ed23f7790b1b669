/*
 * Loads the user's mail signature into an editable draft, with a preview below the form. The hook
 * `useSignatureEditor` owns the draft and one action, through which both saving and detecting run,
 * so the two share a busy flag, a notice and an error. Detecting puts the text that the server
 * found into the draft and leaves saving to the form. The text field, the checkbox and the preview
 * read the draft, not the query.
 */
import { useQuery } from '@tanstack/react-query'
import type { SubmitEvent } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { MailSignature } from '#core/api/outgoingMailRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { CardTitle } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextArea } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { CheckIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { signatureQuery } from '../queries.ts'

/**
 * The draft needs values from the first render, before the query has data.
 */
const NO_SIGNATURE: MailSignature = { text: '', autoAppend: true }
const SAMPLE = 'Saludos,\nAna Pérez · Administración\nMi Empresa S.A. · 11 5555-0000'

function useSignatureEditor(saved: MailSignature | undefined) {
  const action = useAction()
  useRestoreFocusAfterBusy(action.busy)
  // While `saved` is undefined, `saved && …` leaves the draft without a name, so the values of
  // NO_SIGNATURE are not kept as if they were the user's edits.
  const draft = useDraft(saved ?? NO_SIGNATURE, {
    name: saved && 'firma-correo',
    keptAcrossViews: true,
    message: 'Si salís ahora, perdés los cambios de tu firma que no guardaste.',
  })

  function save(event: SubmitEvent) {
    event.preventDefault()
    async function write() {
      // If the request fails, the `await` throws and `restart` is skipped, so the typed text stays
      // in the draft for another try.
      await apiClient.outgoingMailSaveSignature(draft.values)
      draft.restart({})
    }
    // The name is compared with `editor.running` in the form, so that the button says «Guardando…»
    // during a save but not during a detection, although both disable it.
    return action.run(write, {
      name: 'save',
      notice: 'Firma guardada.',
      fallback: 'No pudimos guardar la firma.',
      refresh: [signatureQuery.queryKey],
    })
  }

  const detectSignature = () =>
    action.run(
      async () => {
        const { found, text, samples } = await apiClient.outgoingMailDetectSignature()
        // Either returned string becomes the notice through `notice: (finding) => finding`. This
        // early return leaves the draft as it was, so a detection without a result does not erase
        // typed text.
        if (!found || !text)
          return 'No encontramos una firma repetida en tus últimos correos enviados. Podés escribirla abajo.'
        // Passes `text` alone, as the detection has nothing to say about `autoAppend`.
        draft.change({ text })
        return `Detectamos esta firma en tus últimos ${samples} correos enviados. Revisala y guardá.`
      },
      { notice: (finding) => finding, fallback: 'No pudimos leer tus correos enviados.' },
    )

  return { ...action, draft, save, detectSignature }
}

export function SignatureCard() {
  const query = useQuery(signatureQuery)
  const { draft, busy, ...editor } = useSignatureEditor(query.data)
  // Values of the draft, so the preview follows the typing. A text of only spaces or line breaks
  // hides the preview, but otherwise the text is displayed untrimmed, with its line breaks.
  const { text, autoAppend } = draft.values
  return (
    <section>
      <div className="flex flex-wrap items-start justify-between gap-x-4 gap-y-2.5">
        <div className="flex-1 basis-56">
          <CardTitle as="h2">Tu firma de correo</CardTitle>
          <p className="text-muted text-note">Se agrega automáticamente al cierre cuando redactás un correo nuevo.</p>
        </div>
        <ActionButton disabled={busy || !query.isSuccess} onClick={editor.detectSignature}>
          <SparklesIcon />
          Detectar de mis enviados
        </ActionButton>
      </div>
      <ScreenState query={query} loading={<TableSkeleton rows={3} cols={2} compact />} retryLabel="Volver a intentar">
        {() => (
          <form onSubmit={editor.save} className="grid grid-cols-1 gap-3">
            <Field label="Texto de la firma">
              <TextArea rows={5} readOnly={busy} placeholder={SAMPLE} {...draft.field('text')} />
            </Field>
            <Checkbox
              label="Incluir automáticamente al redactar correos nuevos"
              disabled={busy}
              checked={autoAppend}
              onChange={draft.field('autoAppend').onChange}
            />
            {editor.notice && (
              <p role="status" className="rounded-control bg-soft px-3 py-2 text-compact">
                <span ref={announceToScreenReaders}>{editor.notice}</span>
              </p>
            )}
            <ActionLine error={editor.error} />
            <Button type="submit" variant="dark" disabled={busy} className="justify-self-start">
              <CheckIcon />
              {editor.running === 'save' ? 'Guardando…' : 'Guardar firma'}
            </Button>
          </form>
        )}
      </ScreenState>
      {text.trim() && (
        <div className="grid gap-1.5 border-t pt-4">
          <h3 className="font-semibold text-compact text-muted">Vista previa</h3>
          <p className="wrap-anywhere whitespace-pre-wrap text-reading">{text}</p>
        </div>
      )}
    </section>
  )
}
