import { useQuery } from '@tanstack/react-query'
import type { ComponentProps } from 'react'
import { asRecord } from '#base/values.ts'
import { isNotFound } from '#core/api/errors.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { createPollingOptions } from '#core/polling.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { ArrowPathIcon, CheckIcon, NoticeIcon } from '#locale/brivokUiIcons.ts'
import { changeTexts } from '#locale/texts/agentWork.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { lookUp, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { jobQuery } from '../jobs/jobQuery.ts'

const POLL_MS = 3000
const JOB_FINAL_STATES = ['done', 'failed', 'cancelled']

type Key = TextKey<typeof changeTexts | typeof connectionTexts>
type StatusLook = { title?: Key; hint?: Key; active?: true } & Partial<
  Pick<ComponentProps<typeof CardFrame>, 'icon' | 'tone'>
>

const STATUS_LOOKS: Record<string, StatusLook> = {
  done: { title: 'change.up_to_date', icon: CheckIcon, tone: 'ok' },
  failed: { title: 'change.update_failed', hint: 'change.check_connection', icon: NoticeIcon, tone: 'warn' },
  cancelled: { title: 'change.update_cancelled' },
  queued: { hint: 'change.waiting', active: true },
  running: { hint: 'change.fetching', active: true },
  gone: { title: 'change.update_of', hint: 'conn.job_gone' },
}

type Props = CardProps & { status: string; progress?: number }

export function DataUpdate({ card, l, status, progress = 0 }: Props) {
  const t = textsIn(l, changeTexts, connectionTexts)
  const { title = 'change.updating', hint, icon = ArrowPathIcon, tone, active } = lookUp(STATUS_LOOKS, status) ?? {}
  const heading = t(title, { p: trimmedText(card.datos.plataforma) })
  const { desde, hasta } = asRecord(card.datos.tramo)
  const period = trimmedText(desde) && trimmedText(hasta) && createCardTranslator(l).period(desde, hasta)
  return (
    <div role="status" className={active ? 'motion-safe:[&_svg]:animate-spin' : undefined}>
      <CardFrame
        icon={icon}
        tone={tone}
        title={heading}
        description={[period, hint && t(hint)].filter(Boolean).join(' · ')}
        aside={active && progress > 0 && <ProgressBar label={heading} done={progress} className="w-48 max-w-full" />}
      />
    </div>
  )
}

export function DataUpdateCard({ card, l }: CardProps) {
  const id = trimmedText(card.datos.id)
  const { data, error } = useQuery({
    ...jobQuery(id),
    ...createPollingOptions(POLL_MS, ({ status }: SyncJob) => JOB_FINAL_STATES.includes(status)),
    enabled: id !== '',
    staleTime: POLL_MS / 2,
  })
  const known = data?.status ?? (trimmedText(card.datos.estado) === 'trayendo' ? 'running' : 'queued')
  const status = isNotFound(error) && !JOB_FINAL_STATES.includes(known) ? 'gone' : known
  return <DataUpdate card={card} l={l} status={status} progress={data?.progress} />
}
