import type { ReactNode, Ref } from 'react'
import { Link } from 'react-router'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { AUTH_LINK_CLASS, AUTH_NOTE_CLASS, AUTH_SUBMIT_CLASS } from './authClasses.ts'

type SubmitProps = { busy?: boolean; ref?: Ref<HTMLButtonElement>; children: ReactNode }

export function AuthSubmit({ busy = false, ref, children }: SubmitProps) {
  useRestoreFocusAfterBusy(busy)
  return (
    <button ref={ref} type="submit" disabled={busy} className={`${AUTH_SUBMIT_CLASS} not-first:mt-1.5`}>
      {children}
    </button>
  )
}

/** Renders nothing without a text. */
export function AuthAlert({ text }: { text?: string }) {
  if (!text) return null
  return (
    <p role="alert" className="rounded-[14px] border border-bad/25 bg-bad-soft px-4 py-3 text-bad">
      {text}
    </p>
  )
}

/**
 * The result of a form that stays on the page. The element exists even without a text, because screen readers announce
 * only changes inside an existing element.
 */
export function AuthFormResult({ done, failure }: { done?: string | false; failure?: string }) {
  const textColor = failure ? 'text-bad' : 'text-ink'
  return (
    <p role="status" className={`rounded-[14px] bg-soft px-4 py-3 empty:sr-only ${textColor}`}>
      {failure || done}
    </p>
  )
}

export const AuthNote = ({ children }: { children: ReactNode }) => <p className={AUTH_NOTE_CLASS}>{children}</p>

export function AuthLinkRow({ to, children }: { to: string; children: ReactNode }) {
  return (
    <p className="text-center">
      <Link to={to} className={AUTH_LINK_CLASS}>
        {children}
      </Link>
    </p>
  )
}
