import type { ComponentProps } from 'react'
import type { MailAttachment, OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { PaperClipIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { pluralize } from '../../shared/pluralize.ts'
import {
  lastChangedAt,
  mailExcerpt,
  mailStateLabelAndTone,
  mailTimeLabel,
  recipientInitials,
  subjectOrPlaceholder,
} from '../mailLabels.ts'

const DOTS: Partial<Record<PillTone, string>> = { ok: 'bg-ok', warn: 'bg-warn' }

function AttachmentsTag({ attachments }: { attachments: MailAttachment[] }) {
  const names = attachments.map(({ name }) => name).join(', ')
  const count = pluralize(attachments.length, 'adjunto', 'adjuntos')
  const single = attachments.length === 1
  return (
    <span title={names} className="flex min-w-0 items-center gap-1">
      <PaperClipIcon className="size-3.5" />
      {single && <span className="sr-only">{count}: </span>}
      <span className="truncate">{single ? names : count}</span>
    </span>
  )
}

export function DraftListItem({ draft, ...button }: ComponentProps<'button'> & { draft: OutgoingMailDraft }) {
  const [recipient = 'Sin destinatario', ...others] = draft.to
  const { label, tone } = mailStateLabelAndTone(draft.state)
  const changed = lastChangedAt(draft)
  return (
    <button
      type="button"
      {...button}
      className="group flex size-full gap-3 rounded-control p-2.5 text-left -outline-offset-2 transition-colors hover:bg-soft aria-[current]:bg-accent-soft"
    >
      <span
        aria-hidden="true"
        className="grid size-8.5 shrink-0 place-items-center rounded-full bg-hover font-semibold text-caption text-muted group-aria-[current]:bg-surface group-aria-[current]:text-accent"
      >
        {recipientInitials(recipient)}
      </span>
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="flex items-center gap-1.5">
          <span title={draft.to.join(', ')} className="truncate font-semibold">
            {recipient}
          </span>
          {others.length > 0 && <Pill className="h-4.5 px-1.5">+{others.length}</Pill>}
          {changed !== undefined && (
            <span title={formatDateTime(changed)} className="figures ml-auto shrink-0 pl-1 text-caption text-muted">
              {mailTimeLabel(changed)}
            </span>
          )}
        </span>
        <span className="truncate text-compact">{subjectOrPlaceholder(draft.subject)}</span>
        <span className="wrap-anywhere mt-0.5 line-clamp-2 font-normal text-muted text-note">
          {mailExcerpt(draft.body)}
        </span>
        <span className="mt-auto flex items-center gap-3 text-caption text-muted">
          <span className="flex shrink-0 items-center gap-1.5">
            <span className={classNames('size-1.5 rounded-full', DOTS[tone] ?? 'bg-quiet')} />
            {label}
          </span>
          {draft.attachments.length > 0 && <AttachmentsTag attachments={draft.attachments} />}
        </span>
      </span>
    </button>
  )
}
