/*
 * Shows a form with a single name field. Submitting it runs `add` through `useAction`, whose
 * `busy` and `error` drive the button and the message line. `add` has to create the company first,
 * because the switch needs the id that the server returns.
 */
import { useQueryClient } from '@tanstack/react-query'
import { type SubmitEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionLine } from '../actions/ActionLine.tsx'
import { useAction } from '../actions/useAction.ts'
import { Dialog } from '../dialogs/Dialog.tsx'
import { Field } from '../fields/Field.tsx'
import { TextInput } from '../fields/TextInput.tsx'
import { switchFirmCompany } from './sessionChanges.ts'

/** Adds a company to the accounting firm and switches to it. */
export function AddCompanyDialog({ onClose }: { onClose: () => void }) {
  const cache = useQueryClient()
  const t = useTexts(companyTexts)
  const [name, setName] = useState('')
  const action = useAction()

  async function add() {
    const { org_id } = await apiClient.estudioSumar(name)
    // Reached only if the request succeeded. If it throws, the dialog stays open and the typed
    // name is kept.
    onClose()
    // If the switch fails, the user can choose the new company in the menu.
    await switchFirmCompany(cache, org_id)
  }

  function submit(event: SubmitEvent) {
    // Without this, the browser would submit the form itself and load a new page.
    event.preventDefault()
    // `add` is passed uncalled, so that `run` starts it. The texts are looked up at the time of
    // submitting, in the language then in use.
    void action.run(add, { fallback: t('estudio.error'), refresh: ['estudio'] })
  }

  return (
    <Dialog onClose={onClose} title={t('estudio.sumar')} className="w-[min(400px,92vw)]">
      <form onSubmit={submit} className="grid gap-4">
        <p className="text-muted">{t('estudio.explica')}</p>
        <Field label={t('estudio.nombre')} labelClassName="sr-only">
          <TextInput
            autoFocus
            required
            minLength={2}
            maxLength={80}
            placeholder={t('estudio.nombre')}
            value={name}
            onChange={setName}
          />
        </Field>
        <ActionLine error={action.error} />
        <button type="submit" disabled={action.busy} className={dialogClasses.primary}>
          {t(action.busy ? 'estudio.creando' : 'estudio.crear')}
        </button>
      </form>
    </Dialog>
  )
}
