import type { FormEvent } from 'react'
import type { ApplicationAccess, ApplicationSettings } from '#core/api/invoicing/setupRecords.ts'
import { Button, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { CollapsibleSection } from './CollapsibleSection.tsx'
import { ButtonRow } from './Form.tsx'
import { Hint } from './Hint.tsx'
import type { InvoicingAction } from './useInvoicingAction.ts'

type Props = {
  settings: ApplicationSettings
  labels: Record<'enable' | 'review' | 'steps' | 'identifier' | 'save' | 'saved' | 'guide', string>
  guideUrl: string
  action: InvoicingAction
  fetchSettings: () => Promise<ApplicationSettings>
  onSave: (access: ApplicationAccess) => Promise<unknown>
}

const toFormValues = ({ clientId }: ApplicationSettings) => ({ clientId: clientId ?? '', clientSecret: '' })

/**
 * The form for the client id and the secret with which BRIVOK is registered at another service. An empty secret keeps
 * the stored one.
 */
export function OAuthAppForm({ settings, labels, guideUrl, action, fetchSettings, onSave }: Props) {
  const { hasSecret, callback } = settings
  const draft = useDraft(toFormValues(settings))

  function save(event: FormEvent) {
    event.preventDefault()
    const send = async () => {
      const { clientId, clientSecret } = await draft.mergeWithNewest(async () => toFormValues(await fetchSettings()))
      await onSave({ clientId, clientSecret: clientSecret || undefined })
      draft.restart({ clientSecret: '' })
    }
    void action.run(send, { notice: labels.saved })
  }

  return (
    <>
      <CollapsibleSection startsOpen={!hasSecret} summary={hasSecret ? labels.review : labels.enable}>
        <Hint>{labels.steps}</Hint>
        <code className="rounded-control bg-soft px-3.5 py-2.5 font-mono text-caption">{callback}</code>
        <form onSubmit={save} className="grid @xl:grid-cols-2 grid-cols-1 gap-3">
          <Field label={labels.identifier} required>
            <TextInput autoComplete="off" {...draft.field('clientId')} />
          </Field>
          <Field label={hasSecret ? 'Secreto nuevo (opcional)' : 'Secreto de la aplicación'} required={!hasSecret}>
            <SecretInput stored={hasSecret} {...draft.field('clientSecret')} />
          </Field>
          <div className="col-span-full">
            <ButtonRow>
              <Button type="submit" variant="dark" disabled={action.busy}>
                {labels.save}
              </Button>
              <a href={guideUrl} target="_blank" rel="noreferrer" className={buttonVariants({ variant: 'ghost' })}>
                {labels.guide}
                <OpenExternalIcon />
              </a>
            </ButtonRow>
          </div>
        </form>
      </CollapsibleSection>
      <ActionLine {...action} />
    </>
  )
}
