import { useMutation, useQueryClient } from '@tanstack/react-query'
import { type SubmitEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { errorMessage } from '#core/api/errors.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionLine } from '../actions/ActionLine.tsx'
import { Dialog } from '../dialogs/Dialog.tsx'
import { Field } from '../fields/Field.tsx'
import { TextInput } from '../fields/TextInput.tsx'
import { firmQuery } from './sessionChanges.ts'

type Props = { open: boolean; onOpenChange(open: boolean): void; onAdded(orgId: Id): void }

export function AddCompanyDialog({ open, onOpenChange, onAdded }: Props) {
  const t = useTexts(companyTexts)
  const cache = useQueryClient()
  const [name, setName] = useState('')
  const add = useMutation({
    mutationFn: () => apiClient.estudioSumar(name),
    onSuccess({ org_id }) {
      // Should the switch fail, the new company is in the menu all the same.
      void cache.invalidateQueries({ queryKey: firmQuery.queryKey })
      onOpenChange(false)
      setName('')
      onAdded(org_id)
    },
  })

  function submit(event: SubmitEvent) {
    event.preventDefault()
    if (!add.isPending) add.mutate()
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
        <ActionLine error={add.error && errorMessage(add.error, t('estudio.error'))} />
        <button type="submit" disabled={add.isPending} className={dialogClasses.primary}>
          {t(add.isPending ? 'estudio.creando' : 'estudio.crear')}
        </button>
      </form>
    </Dialog>
  )
}
