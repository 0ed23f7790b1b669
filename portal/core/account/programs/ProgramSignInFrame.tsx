import type { ReactNode } from 'react'
import { BrandLogo } from '../../ui/BrandLogo.tsx'
import { PageHeading } from '../../ui/PageHeading.tsx'
import { AuthFooter } from '../shell/AuthFooter.tsx'

type Props = { title: string; description: ReactNode; footnote?: string; children: ReactNode }

export type SignInProgress = { state: 'idle' | 'failed' } | { state: 'waiting'; code?: string }

export const PROGRAM_BUTTON_CLASS = 'h-12 w-full rounded-full font-bold text-reading disabled:opacity-60'

/**
 * The sign-in page of the desktop program and the mobile app. Its button opens the browser, where the user signs in.
 */
export function ProgramSignInFrame({ title, description, footnote, children }: Props) {
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-7 bg-page p-6 text-center">
      <div className="flex items-center gap-3 text-title">
        <BrandLogo size={40} />
        <span>
          BRIVOK <span className="font-medium text-accent">AI</span>
        </span>
      </div>
      <div className="grid w-full max-w-105 gap-4 rounded-dialog bg-surface p-6 shadow-card sm:p-8">
        <div className="mb-2">
          <PageHeading className="text-title">{title}</PageHeading>
          <p className="mt-2 text-balance text-muted text-reading">{description}</p>
        </div>
        {children}
      </div>
      <footer className="grid justify-items-center gap-2 text-compact text-muted">
        {footnote && <p>{footnote}</p>}
        <AuthFooter />
      </footer>
    </main>
  )
}
