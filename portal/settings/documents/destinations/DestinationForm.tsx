import type { FormEvent } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { DeletedRecordNote, PaneNote } from '../../parts/PaneNote.tsx'
import { DESTINATION_QUERY_KEYS } from '../documentsQuery.ts'
import { ApiFields, CredentialFields, type DestinationFieldsProps, OracleFields } from './DestinationFields.tsx'
import { getDestinationDefaults, toDestinationDraft, toDestinationRequest } from './destinationDraft.ts'

const KINDS = [
  { tipo: 'oracle_ebs', name: 'doc.oracle', about: 'doc.oracle_desc' },
  { tipo: 'api', name: 'doc.api_opt', about: 'doc.api_desc' },
] as const

function KindChoice({ values, change }: DestinationFieldsProps) {
  const t = useTexts(documentTexts)
  return (
    <fieldset aria-label={t('doc.kind')} className="grid grid-cols-2 gap-3">
      {KINDS.map(({ tipo, name, about }) => (
        <button
          key={tipo}
          type="button"
          aria-pressed={values.tipo === tipo}
          onClick={() => change(getDestinationDefaults(tipo))}
          className="flex flex-col rounded-control border border-line p-3 text-left transition-colors hover:bg-soft aria-pressed:border-accent aria-pressed:bg-accent-soft"
        >
          <span className="font-semibold text-compact">{t(name)}</span>
          <span className="text-muted text-note">{t(about)}</span>
        </button>
      ))}
    </fieldset>
  )
}

type Props = {
  /** The destination to edit. If it is missing or was `deleted`, saving adds a new destination. */
  destination?: DocumentDestination
  deleted?: boolean
  /**
   * The names of the existing destinations, which a new destination may not have. This also prevents a second save
   * after a lost response.
   */
  takenNames?: string[]
  /** Called after saving and after cancelling. */
  onDone: () => void
}

export function DestinationForm({ destination, deleted, takenNames = [], onDone }: Props) {
  const t = useTexts(documentTexts, settingsTexts)
  const action = useAction()
  const stored = deleted ? undefined : destination
  const draft = useDraft(toDestinationDraft(destination), {
    name: `destino:${destination?.id ?? ''}`,
    busy: action.busy,
  })
  const { values, field } = draft

  async function fetchStoredDraft() {
    const newest = stored && (await apiClient.documents()).destinos.find(({ id }) => id === stored.id)
    return newest && toDestinationDraft(newest)
  }

  async function save(event: FormEvent) {
    event.preventDefault()
    if (takenNames.includes(values.nombre.trim())) return action.showError(t('doc.name_taken'))
    const write = async () =>
      apiClient.saveDestination(
        await draft.mergeWithNewest(fetchStoredDraft, (newest) => ({
          id: stored?.id,
          ...toDestinationRequest(newest),
        })),
      )
    if (await action.run(write, { refresh: DESTINATION_QUERY_KEYS })) onDone()
  }

  return (
    <form
      aria-label={destination?.nombre ?? t('doc.add')}
      onSubmit={save}
      autoComplete="off"
      className="@container flex flex-col gap-4"
    >
      {!destination && <KindChoice {...draft} />}
      <Field label={t('doc.nombre')} required>
        <TextInput
          autoFocus
          {...field('nombre')}
          placeholder={t(values.tipo === 'api' ? 'doc.sap_ph' : 'doc.ebs_prod')}
        />
      </Field>
      {values.tipo === 'api' ? <ApiFields {...draft} /> : <OracleFields {...draft} />}
      <CredentialFields {...draft} stored={stored?.credenciales} />
      <div className="grid gap-2">
        <Checkbox label={t('doc.attach_pdf')} checked={values.adjuntar_pdf} onChange={field('adjuntar_pdf').onChange} />
        <Checkbox
          label={t('doc.skip_neg')}
          checked={values.omitir_negativos}
          onChange={field('omitir_negativos').onChange}
        />
      </div>
      <PaneNote icon={LockIcon}>{t('doc.keys_safe')}</PaneNote>
      {deleted && <DeletedRecordNote />}
      <ActionLine error={action.error} />
      <div className="flex gap-2">
        <Button type="submit" variant="dark" aria-disabled={action.busy}>
          {t(action.busy ? 'doc.saving' : 'doc.guardar')}
        </Button>
        <Button variant="ghost" disabled={action.busy} onClick={() => draft.leave.ask(onDone)}>
          {t('doc.cancelar')}
        </Button>
      </div>
    </form>
  )
}
