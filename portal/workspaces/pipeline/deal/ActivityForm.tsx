import { type FormEvent, useMemo } from 'react'
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmDeal } from '#core/api/crm.ts'
import { Button } from '#core/ui/Button.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ACTIVITY_KINDS, CRM_KEYS } from '#workspaces/shared/crm.ts'
import { closeFormOnEscape } from '#workspaces/shared/forms/closeFormOnEscape.ts'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '#workspaces/shared/page/PageAlerts.tsx'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'

/** The fields to clear after a save. The next activity often has the same kind, deal and owner. */
const CLEARED_AFTER_SAVE = { title: '', body: '', dueDate: '' }

export const useActivityDraft = (defaultDealId: string | undefined, options: Parameters<typeof useDraft>[1]) =>
  useDraft({ ...CLEARED_AFTER_SAVE, kind: 'task', dealId: defaultDealId ?? '', owner: '' }, options)

export type ActivityDraft = ReturnType<typeof useActivityDraft>

/** Returns the props that hide a field's label, except for screen readers. The placeholder already names the field. */
const hiddenLabelProps = (className?: string) => ({ className, labelClassName: 'sr-only' })

type Props = {
  draft: ActivityDraft
  /** The deals to choose from. If there are any, the form asks for the deal and not for the owner. */
  deals?: readonly CrmDeal[]
  defaultCustomerId?: string | null
  autoFocus?: boolean
  onSaved?: () => void
  onCancel?: () => void
}

export function ActivityForm({ draft, deals, defaultCustomerId = null, autoFocus, onSaved, onCancel }: Props) {
  const { values, field, choice } = draft
  const writes = useWrites(CRM_KEYS)
  // Add the customer's name, because deals of different customers often have the same title.
  const dealOptions = useMemo(
    () => deals && renderOptions(deals.map((deal) => [deal.id, joinWithDots(deal.title, deal.customerName)])),
    [deals],
  )
  // If a filter has removed the chosen deal from the list, the field looks empty, so send no deal.
  const dealId = !deals || deals.some(({ id }) => id === values.dealId) ? values.dealId : ''

  async function save(event: FormEvent) {
    event.preventDefault()
    const activity = {
      kind: values.kind,
      title: values.title.trim(),
      body: values.body.trim(),
      customerId: defaultCustomerId,
      dealId: dealId || null,
      dueDate: values.dueDate || null,
      owner: deals?.length ? '' : values.owner.trim(),
    }
    if (!activity.title) return writes.showError('Escribí un resumen de la actividad.')
    async function send() {
      await apiClient.crmCreateActivity(activity)
      // Clear the form before the refetch. As long as it contains text, the deal itself cannot be saved.
      draft.restart(CLEARED_AFTER_SAVE)
    }
    if (await writes.run('activity', send, undefined, 'No pudimos guardar la actividad.')) onSaved?.()
  }

  return (
    <form
      onSubmit={save}
      // Do not close the form while saving; otherwise the user would never see an error.
      onKeyDown={onCancel && !writes.busy ? closeFormOnEscape(onCancel) : undefined}
      className="@container print:hidden"
    >
      <div className="grid @2xl:grid-cols-6 @sm:grid-cols-[9rem_1fr_1fr] grid-cols-1 gap-2">
        <Field label="Tipo de actividad" {...hiddenLabelProps()}>
          <Select {...choice('kind')}>{renderOptions([...ACTIVITY_KINDS])}</Select>
        </Field>
        <Field label="Resumen" {...hiddenLabelProps('@sm:col-span-2 @2xl:col-span-4')}>
          <TextInput
            {...field('title')}
            autoFocus={autoFocus}
            readOnly={writes.busy}
            placeholder="Resumen (ej. Enviar presupuesto actualizado)"
          />
        </Field>
        <Field label="Vencimiento" {...hiddenLabelProps()}>
          <DateInput {...choice('dueDate')} placeholder="Vencimiento" />
        </Field>
        <Field label="Detalle" {...hiddenLabelProps('@sm:col-span-2 @2xl:col-span-4')}>
          <TextInput {...field('body')} readOnly={writes.busy} placeholder="Detalle o notas adicionales (opcional)" />
        </Field>
        {deals?.length ? (
          <Field label="Oportunidad" {...hiddenLabelProps('@sm:col-span-3 @2xl:col-span-2')}>
            <Select {...choice('dealId')} value={dealId}>
              <option value="">Sin oportunidad vinculada</option>
              {dealOptions}
            </Select>
          </Field>
        ) : (
          <Field label="Responsable de la actividad" {...hiddenLabelProps('@sm:col-span-3 @2xl:col-span-2')}>
            <TextInput {...field('owner')} placeholder="Responsable (opcional)" />
          </Field>
        )}
        <div className="col-span-full empty:hidden">
          <WriteResultAlert writes={writes} />
        </div>
        <div className="col-span-full flex justify-end gap-2">
          {onCancel && (
            <Button
              variant="ghost"
              disabled={writes.busy}
              onClick={() => {
                draft.reset()
                onCancel()
              }}
            >
              Cancelar
            </Button>
          )}
          <WriteButton type="submit" variant="dark" writes={writes} name="activity" busyLabel="Guardando…">
            Guardar actividad
          </WriteButton>
        </div>
      </div>
    </form>
  )
}
