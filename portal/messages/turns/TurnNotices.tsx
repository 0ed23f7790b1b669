/*
 * Holds the short status lines that appear within or below an answer. `NoticeWithAction` takes its
 * wording from an error part and can carry buttons, and the others show a fixed text with a
 * marker. None of them keeps state; the caller decides when each one is shown.
 */
import type { ReactNode } from 'react'
import type { ErrorPart } from '#conversations/messageTypes.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { AlertCircleIcon, ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { formatAnyDate } from '#locale/formatDates.ts'
import { useLanguage } from '#locale/language.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { noticeActionLabel, noticeText } from './noticeTexts.ts'

/**
 * `children` are placed after the action button, as `UnsentLine` does with its discard button.
 */
type NoticeProps = { notice: ErrorPart; action?: () => void; disabled?: boolean; children?: ReactNode }

/**
 * The button needs both a label for this notice and an `action`. `AnswerBody` passes no action
 * when a retry is not possible, and then only the text remains.
 */
export function NoticeWithAction({ notice, action, disabled, children }: NoticeProps) {
  const language = useLanguage()
  const label = noticeActionLabel(notice, language)
  // The reason `retomando` gets a moving loader instead of the warning dot.
  return (
    <div role="status" className="flex min-h-7 flex-wrap items-center gap-x-3 gap-y-2">
      <p className="wrap-anywhere flex gap-2">
        {notice.motivo === 'retomando' ? (
          <InfinityLoader className="mt-0.5 scale-125 text-accent" />
        ) : (
          <span className="mx-1 mt-1.5 size-2 shrink-0 rounded-full bg-warn" />
        )}
        {noticeText(notice, language)}
      </p>
      {label && action && (
        <ActionButton type="button" onClick={action} disabled={disabled} className="rounded-full">
          <ArrowPathIcon />
          {label}
        </ActionButton>
      )}
      {children}
    </div>
  )
}

export function StoppedLine() {
  const t = useTexts(chatTexts)
  return (
    <p className="flex items-center gap-2 text-compact text-muted">
      <span className="mx-1 size-2 rounded-xs bg-current" />
      {t('chat.detenido')}
    </p>
  )
}

export function UnreadableLine() {
  const t = useTexts(messageTexts)
  return (
    <p className="flex items-center gap-2 text-compact text-muted">
      <AlertCircleIcon className="text-warn" />
      {t('msg.unreadable')}
    </p>
  )
}

/**
 * This line is not a live region itself. `ScreenReaderStatus` in `AssistantMessage.tsx` announces
 * the same text.
 */
export function NeedsInputLine() {
  const t = useTexts(messageTexts)
  return (
    <p className="flex items-center gap-2 font-semibold text-accent text-compact">
      <span className="mx-1 size-2 rounded-full bg-current" />
      {t('msg.needs_input')}
    </p>
  )
}

/**
 * Without a time, the separator is left out along with the date. The rules on both sides are drawn
 * by the `before` and `after` borders, which share the free width.
 */
export function CompactionDivider({ at }: { at?: number }) {
  const t = useTexts(messageTexts)
  return (
    <p
      role="note"
      className="flex items-center gap-3 text-center text-caption text-muted before:flex-1 before:border-t after:flex-1 after:border-t"
    >
      {t('msg.compacted')}
      {typeof at === 'number' && ` · ${formatAnyDate(at)}`}
    </p>
  )
}
