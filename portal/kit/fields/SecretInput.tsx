import { useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { useFieldProps } from './Field.tsx'
import { TextArea, TextInput, type TextProps } from './TextInput.tsx'

type ForwardedProp =
  'value' | 'name' | 'placeholder' | 'required' | 'disabled' | 'maxLength' | 'autoFocus' | 'aria-label'

type Props = Pick<TextProps<'input'>, ForwardedProp> & {
  /** The second argument tells `useDraft` never to store the text. */
  onChange: (secret: string, isSecret: true) => void
  /**
   * True if the server already has a secret. If the field stays empty, the server keeps that secret, so the field is
   * not required.
   */
  stored?: boolean
  /** For private keys, whose line breaks a one-line input would remove. */
  multiline?: boolean
}

/** A password, token or key for another service. Send it only if it is not empty, and clear it after saving. */
export function SecretInput({ stored, multiline, ...props }: Props) {
  const t = useTexts(fieldTexts)
  const noteId = useId()
  const field = useFieldProps(props)
  const showsStored = stored && !field.value
  const box = {
    ...field,
    onChange: (text: string) => props.onChange(text, true),
    required: field.required && !stored,
    placeholder: stored ? '••••••••' : field.placeholder,
    'aria-describedby': [showsStored && noteId, field['aria-describedby']].filter(Boolean).join(' ') || undefined,
    autoCapitalize: 'none',
    autoCorrect: 'off',
    // Turn off the spell checker, because some spell checkers send the text to a server.
    spellCheck: false,
  }
  return (
    <div className="relative min-w-0">
      {multiline ? (
        <TextArea
          {...box}
          // `useIsTypingPassword` finds the field by this attribute.
          data-secret
          rows={4}
          autoComplete="off"
          // Mask only typed text, or the placeholder would be masked too.
          className={classNames('font-mono text-caption', field.value && '[-webkit-text-security:disc]')}
        />
      ) : (
        // Browsers ignore "off" for passwords. "new-password" stops Firefox from filling in the user's password for the
        // portal. "one-time-code" stops Chrome from offering to replace that saved password by the typed text.
        <TextInput {...box} type="password" autoComplete={field.value ? 'one-time-code' : 'new-password'} />
      )}
      {showsStored && (
        <span id={noteId} className="pointer-events-none absolute top-1.75 right-2 flex">
          <Pill tone="ok">
            <LockIcon className="size-3" />
            {t('secret.stored')}
          </Pill>
          <span className="sr-only"> {t('secret.kept')}</span>
        </span>
      )}
    </div>
  )
}
