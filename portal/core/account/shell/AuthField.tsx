import { type ComponentProps, type ReactNode, useId, useState } from 'react'
import { ChevronDownIcon, EyeIcon, EyeSlashIcon } from '#locale/brivokUiIcons.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import { IconButton } from '../../ui/Button.tsx'
import { classNames } from '../../ui/classNames.ts'
import { useValidationMessage } from '../../ui/useValidationMessage.ts'
import { AUTH_INPUT_CLASS } from './authClasses.ts'

type Labels = { label: ReactNode; labelRight?: ReactNode }

function LabeledControl({ id, label, labelRight, children }: Labels & { id: string; children: ReactNode }) {
  const { validationMessage, ...watching } = useValidationMessage()
  return (
    <div {...watching} className="grid grid-cols-[1fr_auto] gap-y-2">
      <label htmlFor={id} className="font-semibold">
        {label}
      </label>
      <div className={classNames('relative col-span-2', validationMessage && '*:border-bad')}>{children}</div>
      {/* Shown above the control but placed after it, so that the Tab key goes directly from one field to the next. */}
      {labelRight && <div className="col-start-2 row-start-1">{labelRight}</div>}
      {validationMessage && (
        <p role="alert" className="col-span-2 -mt-0.5 text-bad text-note">
          {validationMessage}
        </p>
      )}
    </div>
  )
}

export function AuthField({ label, labelRight, type, className, ...input }: Labels & ComponentProps<'input'>) {
  const t = useTexts(authTexts)
  const id = useId()
  const [shown, setShown] = useState(false)
  const secret = type === 'password'
  const toggle = t(shown ? 'auth.ocultar_clave' : 'auth.mostrar_clave')
  return (
    <LabeledControl id={id} label={label} labelRight={labelRight}>
      <input
        {...input}
        id={id}
        type={secret && shown ? 'text' : type}
        // Otherwise the browser could capitalize a visible password, or send it to a spelling service.
        {...(secret && { spellCheck: false, autoCapitalize: 'none' })}
        className={classNames(AUTH_INPUT_CLASS, secret && 'pr-11.5 [&::-ms-reveal]:hidden', className)}
      />
      {secret && (
        <IconButton
          label={toggle}
          title={toggle}
          aria-pressed={shown}
          className="absolute top-2 right-2"
          onClick={() => setShown(!shown)}
        >
          {shown ? <EyeSlashIcon /> : <EyeIcon />}
        </IconButton>
      )}
    </LabeledControl>
  )
}

export function AuthSelect({ label, ...select }: { label: ReactNode } & ComponentProps<'select'>) {
  const id = useId()
  return (
    <LabeledControl id={id} label={label}>
      <select {...select} id={id} className={classNames(AUTH_INPUT_CLASS, 'appearance-none pr-11.5')} />
      <ChevronDownIcon className="pointer-events-none absolute top-4 right-4 text-muted" />
    </LabeledControl>
  )
}

export function AuthTextArea({ label, ...area }: { label: ReactNode } & ComponentProps<'textarea'>) {
  const id = useId()
  return (
    <LabeledControl id={id} label={label}>
      <textarea {...area} id={id} className={classNames(AUTH_INPUT_CLASS, 'block h-24 min-h-24 resize-y py-2.5')} />
    </LabeledControl>
  )
}
