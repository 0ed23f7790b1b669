/*
 * Edits the name of the workspace and whether it is personal or a company. The form works on a
 * draft that is compared with the values from the props, and that comparison decides whether
 * saving is possible and which message appears. On save, the draft is merged with values read from
 * the server, sent, and restarted. Refreshing `me` and `auth-status` then brings the stored values
 * back.
 */
import { type SubmitEvent, useId } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { RadioSegment, Segments } from '#kit/fields/Segments.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { CompaniesIcon } from '#locale/brivokUiIcons.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'

/**
 * Sets the order of the radio buttons as well as the allowed values of `cuenta`. Each kind also
 * needs its own `acc.kind_` and `acc.name_` texts.
 */
const KINDS = ['personal', 'empresa'] as const

type Workspace = { nombre: string; cuenta: (typeof KINDS)[number] }

/**
 * Turns the server's form into the form's own. A missing `org` becomes an empty name, and a
 * missing `personal` counts as a company.
 */
const toWorkspace = (org = '', personal = false): Workspace => ({
  nombre: org,
  cuenta: personal ? 'personal' : 'empresa',
})

/**
 * Spaces around the name don't count: `Sur ` equals `Sur`, so typing a space does not enable the
 * button. The trimming is for comparison only, and the name is sent as typed.
 */
const areDifferent = (a: Workspace, b: Workspace) => a.nombre.trim() !== b.nombre.trim() || a.cuenta !== b.cuenta

export function WorkspaceNameCard({ nombre, personal }: { nombre: string; personal: boolean }) {
  const t = useTexts(accountTexts, commonTexts)
  const action = useAction()
  const radioGroupName = useId()
  const stored = toWorkspace(nombre, personal)
  const { values, field, mergeWithNewest, restart } = useDraft(stored, { name: 'espacio' })
  const changed = areDifferent(values, stored)
  // A blank name blocks saving even when the kind has changed. `required` alone would accept a
  // name made of spaces.
  const canSave = changed && values.nombre.trim() !== '' && !action.busy

  // `restart` comes after the request, so a failed save throws first and the user's input stays in
  // the draft.
  async function save() {
    // Asks the server instead of using `stored`, which may be out of date if someone else has
    // changed the workspace since this screen loaded.
    const fetchStored = async () => {
      const me = await apiClient.me()
      return toWorkspace(me.org, me.personal)
    }
    await apiClient.saveEspacio(await mergeWithNewest(fetchStored))
    restart({})
  }

  function submit(event: SubmitEvent) {
    event.preventDefault()
    // `canSave` is checked again here because the button has only `aria-disabled`, so a click or
    // the Enter key still submits the form. `refresh` matters for the message as well: "saved" is
    // shown only while the draft equals the stored values.
    if (canSave) void action.run(save, { notice: t('acc.saved'), refresh: ['me', 'auth-status'] })
  }

  return (
    <PaneCard mark={<CompaniesIcon />} title={t('acc.space')} description={t('acc.space_hint')}>
      <form onSubmit={submit} className="flex flex-col gap-3.5">
        <Segments roomy role="radiogroup" label={t('acc.kind')}>
          {KINDS.map((cuenta) => (
            <RadioSegment
              key={cuenta}
              name={radioGroupName}
              checked={cuenta === values.cuenta}
              onChange={() => field('cuenta').onChange(cuenta)}
            >
              {t(`acc.kind_${cuenta}`)}
            </RadioSegment>
          ))}
        </Segments>
        <Field label={t(`acc.name_${values.cuenta}`)}>
          <TextInput required maxLength={80} {...field('nombre')} />
        </Field>
        {/* Hide the error if the stored values equal the typed ones: the save worked, but its response was lost. */}
        <ActionLine error={changed ? action.error : undefined} />
        <div className="flex items-center gap-3">
          <Button type="submit" variant="dark" aria-disabled={!canSave}>
            {t(action.busy ? 'c.guardando' : 'c.guardar')}
          </Button>
          <span role="status" className="text-compact text-muted">
            {!changed && action.notice}
          </span>
        </div>
      </form>
    </PaneCard>
  )
}
