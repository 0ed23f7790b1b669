import { type SubmitEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionLine } from '../actions/ActionLine.tsx'
import { useAction } from '../actions/useAction.ts'
import { Dialog } from '../dialogs/Dialog.tsx'
import { Field } from '../fields/Field.tsx'
import { TextInput } from '../fields/TextInput.tsx'

type Props = { open: boolean; onOpenChange(open: boolean): void; onAdded(orgId: Id): void }

export function AddCompanyDialog({ open, onOpenChange, onAdded }: Props) {
  const t = useTexts(companyTexts)
  const [name, setName] = useState('')
  const action = useAction()

  async function add() {
    const { org_id } = await apiClient.estudioSumar(name)
    onOpenChange(false)
    setName('')
    onAdded(org_id)
  }

  function submit(event: SubmitEvent) {
    event.preventDefault()
    // Should the switch fail, the new company is in the menu all the same.
    void action.run(add, { fallback: t('estudio.error'), refresh: ['estudio'] })
  }

  return (
    <Dialog open={open} onClose={() => onOpenChange(false)} title={t('estudio.sumar')} className="w-[min(400px,92vw)]">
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
