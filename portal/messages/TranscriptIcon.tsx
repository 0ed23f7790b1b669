import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

const TONES = { accent: 'text-accent', ok: 'text-ok', warn: 'text-warn' }
const TILE =
  'grid size-9 shrink-0 place-items-center rounded-control bg-current/11 ring-1 ring-current/12 ring-inset dark:bg-current/16 dark:ring-current/24 [&_svg]:size-4.5'

/** The tinted icon in the header of a card. */
export function TranscriptIcon({ tone = 'accent', children }: { tone?: keyof typeof TONES; children: ReactNode }) {
  return (
    <span aria-hidden="true" data-tone={tone} className={classNames(TILE, TONES[tone])}>
      {children}
    </span>
  )
}
