/*
 * Draws a channel's inputs from a list of specifications and, for optional groups, a section that
 * folds them away. Values are read and written through `draft.field`, while errors belong to the
 * editor, which is told to clear one as soon as its input changes. Secrets take a different path
 * from other texts: they get a `SecretInput`, and what is known of the stored one is whether it
 * exists.
 */
import type { ReactNode } from 'react'
import { CHANNEL_SECRET_FIELDS, type Channel } from '#core/api/channelRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { Draft } from '#kit/fields/useDraft.ts'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import type { ChannelDraft, InputName, ValidationErrors } from './channelDraft.ts'
import type { InputSpec } from './channelFields.ts'

/**
 * The grid has four columns in a wide container and one in a narrow one, so spans 1 to 3 apply
 * only when it is wide. An input with span 1 and one with span 3 fill a row together. A missing
 * span counts as 4.
 */
const SPANS = { 1: '@lg:col-span-1', 2: '@lg:col-span-2', 3: '@lg:col-span-3', 4: 'col-span-full' }

type Props = {
  inputs: InputSpec[]
  draft: Pick<Draft<ChannelDraft>, 'field'>
  /**
   * Missing for a new or deleted channel, which makes required secrets mandatory. For an existing
   * channel they are optional, even those not yet stored.
   */
  stored?: Channel['cargado']
  errors: ValidationErrors
  clearError: (name: InputName) => void
}

export function ChannelInputs({ inputs, draft, stored, errors, clearError }: Props) {
  const t = useTexts(channelTexts)
  return (
    <div className="grid @lg:grid-cols-4 grid-cols-1 gap-x-4 gap-y-3 empty:hidden">
      {inputs.map(({ name, label, hint, placeholder, required, numeric, span }) => {
        // Finding the name in the list, instead of just testing for it, also gives it the narrower
        // type needed to look it up in `stored`.
        const secret = CHANNEL_SECRET_FIELDS.find((field) => field === name)
        // If a secret is stored, its hint gives way to the text about leaving the box empty. An
        // empty secret is not part of the request.
        const isStored = secret && stored?.[secret]
        const { value, onChange } = draft.field(name)
        const inputProps = {
          value,
          placeholder,
          // Passes the secret mark on to the draft, which would otherwise not learn of it, and
          // then removes the error that belonged to the old text.
          onChange(text: string, isSecret?: true) {
            onChange(text, isSecret)
            clearError(name)
          },
        }
        return (
          <Field
            key={name}
            label={t(label)}
            hint={isStored ? t('ch.guardado_vacio') : hint && t(hint)}
            error={errors[name] && t(errors[name])}
            // Secrets are required only for a new channel.
            required={required && !(secret && stored)}
            className={SPANS[span ?? 4]}
          >
            {secret ? (
              <SecretInput {...inputProps} stored={isStored} />
            ) : (
              <TextInput {...inputProps} inputMode={numeric ? 'numeric' : undefined} spellCheck={false} />
            )}
          </Field>
        )
      })}
    </div>
  )
}

export function CollapsibleInputs({
  title,
  hint,
  open,
  children,
}: {
  title: string
  hint: string
  /**
   * The editor derives this from the draft's base and not from the typed values, so typing an app
   * id does not open or close the section.
   */
  open: boolean
  children: ReactNode
}) {
  // Each line of the hint is one step. A single line is shown without a number, two or more are
  // numbered. The lines serve as keys, so they must differ within a hint.
  const steps = hint.split('\n')
  return (
    <details open={open} className="group border-line border-y">
      <summary className="flex cursor-pointer list-none items-center justify-between gap-2 py-3 font-semibold text-compact">
        {title}
        <ChevronDownIcon className="size-4 shrink-0 text-muted group-open:rotate-180" />
      </summary>
      <div className="wrap-anywhere flex flex-col gap-3 pb-4">
        <ol className={`space-y-1 text-muted text-note ${steps.length > 1 ? 'list-decimal pl-5' : ''}`}>
          {steps.map((step) => (
            <li key={step}>{step}</li>
          ))}
        </ol>
        {children}
      </div>
    </details>
  )
}
