import type { ReactNode } from 'react'
import '../account/shell/authPalette.css'
import { AUTH_NOTE_CLASS } from '../account/shell/authClasses.ts'
import { BrandLogo } from '../ui/BrandLogo.tsx'
import { Card } from '../ui/Card.tsx'
import { PageHeading } from '../ui/PageHeading.tsx'

type Props = { mark?: ReactNode; title: string; description?: string; children: ReactNode }

/** A page with a single card, in the colors of the sign-in pages. All these pages are in Spanish for everybody. */
export function SingleCardPage({ mark = <BrandLogo size={30} />, title, description, children }: Props) {
  return (
    <div className="auth-palette">
      <main lang="es" className="grid min-h-dvh place-items-center p-4 [@media(prefers-color-scheme:light)]:bg-soft">
        <Card className="wrap-anywhere grid w-full max-w-110 gap-5 rounded-dialog p-6 sm:p-8">
          {mark}
          <header>
            <PageHeading className="text-title">{title}</PageHeading>
            {description && <p className={`${AUTH_NOTE_CLASS} mt-1.5`}>{description}</p>}
          </header>
          {children}
        </Card>
      </main>
    </div>
  )
}

export const SmallPrint = ({ children }: { children: ReactNode }) => (
  <p className="text-pretty text-compact text-muted">{children}</p>
)
