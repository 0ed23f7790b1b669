import { useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { useField } from './Field.tsx'
import { TextArea, TextInput, type TextProps } from './TextInput.tsx'

type Passed = 'value' | 'name' | 'placeholder' | 'required' | 'disabled' | 'maxLength' | 'autoFocus' | 'aria-label'

type Props = Pick<TextProps<'input'>, Passed> & {
  /** Told that it is one, a draft never keeps it. */
  onChange: (secret: string, isSecret: true) => void
  /** The server holds one. The box is then never required: left empty, it keeps that one. */
  stored?: boolean
  /** For a private key, whose line breaks a one-line box would drop. */
  multiline?: boolean
}

/** A password, token or key for another service. Send it only when it is not empty, and empty it once it is saved. */
export function SecretInput({ stored, multiline, ...props }: Props) {
  const t = useTexts(fieldTexts)
  const noteId = useId()
  const field = useField(props)
  const kept = stored && !field.value
  const box = {
    ...field,
    onChange: (text: string) => props.onChange(text, true),
    required: field.required && !stored,
    placeholder: stored ? '••••••••' : field.placeholder,
    'aria-describedby': [kept && noteId, field['aria-describedby']].filter(Boolean).join(' ') || undefined,
    autoCapitalize: 'none',
    autoCorrect: 'off',
    // Some spelling checks send the text away.
    spellCheck: false,
  }
  return (
    <div className="relative min-w-0">
      {multiline ? (
        <TextArea
          {...box}
          rows={4}
          autoComplete="off"
          // A masked box masks its placeholder too.
          className={classNames('font-mono text-caption', field.value && '[-webkit-text-security:disc]')}
        />
      ) : (
        // Browsers ignore "off" on a masked box, and would fill in the password of the portal itself.
        <TextInput {...box} type="password" autoComplete="new-password" />
      )}
      {kept && (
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
