/*
 * Renders one conversation as a link with its title, status marks, age and menu. Choosing to
 * rename swaps the whole row for a text field, and finishing there swaps it back. Saving, sharing
 * and deleting are left to useConversationActions, whose title is shown in place of the one in the
 * record. While an answer is streaming, its mark replaces both the mark for a finished task and
 * the age.
 */
import { type ReactNode, useCallback, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { NavLink } from 'react-router'
import { joinWithDots } from '#base/text.ts'
import { useConversationStatus } from '#conversations/conversationStore.ts'
import { useTaskSeenAt } from '#conversations/tasksSeen.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { UsersIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'
import { ConversationMenu } from './ConversationMenu.tsx'
import { relativeAge } from './conversationAge.ts'
import { TitleField } from './TitleField.tsx'
import { useConversationActions } from './useConversationActions.ts'
import { useOpenChat } from './useOpenChat.ts'

/** The end of the row. The menu button replaces it on hover; on a touch screen both are visible. */
const TAIL =
  'flex min-w-4.5 shrink-0 justify-end font-medium text-caption text-muted pointer-coarse:mr-6.5 not-pointer-coarse:group-hover:opacity-0 not-pointer-coarse:group-has-focus-visible:opacity-0 not-pointer-coarse:group-has-aria-expanded:opacity-0'

/**
 * The icons carry meaning but no text, so the label names them for screen readers and also serves
 * as the tooltip.
 */
function Mark({ label, children }: { label: string; children: ReactNode }) {
  return (
    <span role="img" aria-label={label} title={label} className="flex shrink-0">
      {children}
    </span>
  )
}

type Props = {
  c: ConversationSummary
  now: number
  /** The time at which the conversation's latest background task ended, or 0 if there was none. */
  taskFinishedAt: number
  onNavigate?(): void
}

export function ConversationRow({ c, now, taskFinishedAt, onNavigate }: Props) {
  const t = useTexts(navTexts)
  const { streaming } = useConversationStatus(c.id)
  // A task that ended at 900 is unseen if the conversation was last seen at 500, but not if it was
  // seen at 900 or later.
  const hasUnseenTask = taskFinishedAt > useTaskSeenAt(c.id)
  // This title is already the new name while a rename is being saved; `c.title` is still the old
  // one.
  const { title, rename, share, confirmDelete } = useConversationActions(c)
  const [editing, setEditing] = useState(false)
  const link = useRef<HTMLAnchorElement>(null)
  const open = useOpenChat(c.id, onNavigate)
  // The identity must be stable for the memoized ConversationMenu. A state setter never changes,
  // so the empty dependency list is enough.
  const startEditing = useCallback(() => setEditing(true), [])

  // An undefined `name` closes the field without saving anything.
  function endEditing(name: string | undefined, byKeyboard: boolean) {
    // The link is not in the document while the field is shown. Without the synchronous render,
    // `link.current` would still be null below and the focus would be lost.
    flushSync(() => setEditing(false))
    if (name) rename(name)
    // If the field was left in another way, the user has already moved the focus, and it must not
    // be pulled back.
    if (byKeyboard) link.current?.focus()
  }

  // This return has to stay below all hooks, because React needs the same hooks in the same order
  // in both modes.
  if (editing) return <TitleField title={title} onDone={endEditing} />
  return (
    <div className="group h-full">
      <NavLink
        ref={link}
        to={`/c/${encodeURIComponent(c.id)}`}
        title={streaming ? t('nav.respondiendo') : joinWithDots(title, c.created_at && formatDateTime(c.created_at))}
        onClick={open}
        className={`${rowClasses.line} h-full text-compact`}
      >
        <span className="flex-1 truncate">{title}</span>
        {streaming && (
          <Mark label={t('nav.respondiendo')}>
            <InfinityLoader className="size-4.5 text-accent" />
          </Mark>
        )}
        {hasUnseenTask && !streaming && (
          <Mark label={t('nav.tarea_lista')}>
            <span className="size-1.75 rounded-full bg-accent" />
          </Mark>
        )}
        {Boolean(c.compartida) && (
          <Mark label={t(c.mia ? 'nav.compartida_empresa' : 'nav.compartida_por')}>
            <UsersIcon className="size-3.5 text-muted" />
          </Mark>
        )}
        <span className={TAIL}>{!streaming && c.created_at > 0 && relativeAge(c.created_at, t.language, now)}</span>
      </NavLink>
      <ConversationMenu c={c} onRename={startEditing} onShare={share} onDelete={confirmDelete} />
    </div>
  )
}
