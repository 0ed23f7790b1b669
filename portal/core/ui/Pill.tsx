import type { ReactNode } from 'react'
import type { Language } from '#locale/language.ts'
import { jobTexts } from '#locale/texts/job.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { classNames } from './classNames.ts'

const TONES = {
  neutral: 'bg-soft text-muted',
  ok: 'bg-ok-soft text-ok',
  bad: 'bg-bad-soft text-bad',
  warn: 'bg-warn-soft text-warn',
  // Not the theme's accent color: in a green theme, pending work would look finished.
  accent: 'bg-tone-violet/11 text-tone-violet',
}
export type PillTone = keyof typeof TONES

type PillProps = { tone?: PillTone; className?: string; children?: ReactNode }

export function Pill({ tone = 'neutral', className, children }: PillProps) {
  const shape = 'inline-flex h-5.5 shrink-0 items-center gap-1.25 whitespace-nowrap rounded-full px-2.25 text-pill'
  return <span className={classNames(shape, TONES[tone], className)}>{children}</span>
}

const JOB_STATUSES = new Map<string, [PillTone, TextKey<typeof jobTexts>]>([
  ['queued', ['accent', 'job.cola']],
  ['running', ['accent', 'job.curso']],
  ['done', ['ok', 'job.hecha']],
  ['failed', ['bad', 'job.fallo']],
  ['cancelled', ['neutral', 'job.cancelada']],
])

export function JobStatusPill({ status, lang }: { status: string; lang: Language }) {
  const [tone, key] = JOB_STATUSES.get(status) ?? []
  return <Pill tone={tone}>{key && textsIn(lang, jobTexts)(key)}</Pill>
}
