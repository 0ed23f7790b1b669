import { useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { useFieldProps } from './Field.tsx'
import { TextArea, TextInput, type TextProps } from './TextInput.tsx'

type Passed = 'value' | 'name' | 'placeholder' | 'required' | 'disabled' | 'maxLength' | 'autoFocus' | 'aria-label'

type Props = Pick<TextProps<'input'>, Passed> & {
  /** The second argument tells `useDraft` never to store the text. */
  onChange: (secret: string, isSecret: true) => void
  /** The server already has a secret, which it keeps if the field stays empty. The field is then never required. */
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
    // Some spell checkers send the text to a server.
    spellCheck: false,
  }
  return (
    <div className="relative min-w-0">
      {multiline ? (
        <TextArea
          {...box}
          rows={4}
          autoComplete="off"
          // Mask only typed text, or the placeholder would be masked too.
          className={classNames('font-mono text-caption', field.value && '[-webkit-text-security:disc]')}
        />
      ) : (
        // Browsers ignore "off" for passwords. Firefox fills an empty field with the saved password for the portal itself,
        // unless it is marked as "new-password". Chrome offers to replace that saved password with the typed text, unless
        // the field is marked as "one-time-code".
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
