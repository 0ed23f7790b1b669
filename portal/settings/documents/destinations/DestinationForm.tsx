import { type FormEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { GoneNote, PaneNote } from '../../parts/PaneNote.tsx'
import { DESTINATION_KEYS } from '../documentsQuery.ts'
import { AccessFields, ApiFields, type FieldsProps, OracleFields } from './DestinationFields.tsx'
import { type Draft, draftOf, kindDefaults, requestOf } from './destinationDraft.ts'

const KINDS = [
  { tipo: 'oracle_ebs', name: 'doc.oracle', about: 'doc.oracle_desc' },
  { tipo: 'api', name: 'doc.api_opt', about: 'doc.api_desc' },
] as const

function KindChoice({ draft, change }: FieldsProps) {
  const t = useTexts(documentTexts)
  return (
    <fieldset aria-label={t('doc.kind')} className="grid grid-cols-2 gap-3">
      {KINDS.map(({ tipo, name, about }) => (
        <button
          key={tipo}
          type="button"
          aria-pressed={draft.tipo === tipo}
          onClick={() => change(kindDefaults(tipo))}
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
  /** Without one it adds one, and in place of one that is `gone` too. */
  destination?: DocumentDestination
  gone?: boolean
  /** Names that it may not take. One is there already when a first save did its work and lost its answer. */
  taken?: string[]
  /** Follows a save and a cancel alike. */
  onDone: () => void
}

export function DestinationForm({ destination, gone, taken = [], onDone }: Props) {
  const t = useTexts(documentTexts, settingsTexts)
  const action = useAction()
  const stored = gone ? undefined : destination
  const [start] = useState(() => draftOf(destination))
  const [draft, setDraft] = useState(start)
  const change = (fields: Partial<Draft>) => setDraft({ ...draft, ...fields })
  const form = { draft, change }
  const leaving = useLeaveCheck({ changed: JSON.stringify(draft) !== JSON.stringify(start) })

  async function save(event: FormEvent) {
    event.preventDefault()
    if (taken.includes(draft.nombre.trim())) return action.fail(t('doc.name_taken'))
    const write = () => apiClient.saveDestination({ id: stored?.id, ...requestOf(draft) })
    if (await action.run(write, { refresh: DESTINATION_KEYS })) onDone()
  }

  return (
    <form
      aria-label={destination?.nombre ?? t('doc.add')}
      onSubmit={save}
      autoComplete="off"
      className="@container flex flex-col gap-4"
    >
      {!destination && <KindChoice {...form} />}
      <Field label={t('doc.nombre')} required>
        <TextInput
          autoFocus
          value={draft.nombre}
          onChange={(nombre) => change({ nombre })}
          placeholder={t(draft.tipo === 'api' ? 'doc.sap_ph' : 'doc.ebs_prod')}
        />
      </Field>
      {draft.tipo === 'api' ? <ApiFields {...form} /> : <OracleFields {...form} />}
      <AccessFields {...form} stored={stored?.credenciales} />
      <div className="grid gap-2">
        <Checkbox
          label={t('doc.attach_pdf')}
          checked={draft.adjuntar_pdf}
          onChange={(adjuntar_pdf) => change({ adjuntar_pdf })}
        />
        <Checkbox
          label={t('doc.skip_neg')}
          checked={draft.omitir_negativos}
          onChange={(omitir_negativos) => change({ omitir_negativos })}
        />
      </div>
      <PaneNote icon={LockIcon}>{t('doc.keys_safe')}</PaneNote>
      {gone && <GoneNote />}
      <ActionLine error={action.error} />
      <div className="flex gap-2">
        <Button type="submit" variant="dark" aria-disabled={action.busy}>
          {t(action.busy ? 'doc.saving' : 'doc.guardar')}
        </Button>
        <Button variant="ghost" disabled={action.busy} onClick={() => leaving.ask(onDone)}>
          {t('doc.cancelar')}
        </Button>
      </div>
    </form>
  )
}
