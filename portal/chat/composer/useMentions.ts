import { useQuery } from '@tanstack/react-query'
import { type KeyboardEvent, useEffect, useState } from 'react'
import { foldForSearch } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Platform } from '#core/api/platformRecords.ts'
import type { DraftText } from './useDraftText.ts'

/**
 * Returns the mention that is being typed: an at sign at the beginning of a word, and the text between it and the
 * caret.
 */
function mentionTrigger(text: string, caret: number) {
  const before = text.slice(0, caret)
  const at = before.lastIndexOf('@')
  const query = before.slice(at + 1)
  if (at < 0 || /\S/.test(before.charAt(at - 1)) || /\s/.test(query)) return undefined
  return { at, query }
}

/** Whether the key is pressed without Shift, and not as a part of a composed character, such as an accented letter. */
export const isUnshiftedKey = (event: KeyboardEvent) => !event.shiftKey && !event.nativeEvent.isComposing

export function useMentions(draft: DraftText) {
  const { text } = draft
  const [caret, setCaret] = useState(0)
  const [dismissedAt, setDismissedAt] = useState(-1)
  const [choice, setChoice] = useState({ text, caret, index: 0 })
  const { data, isFetching, isError, refetch } = useQuery({
    queryKey: ['platforms', 'connected'],
    queryFn: () => apiClient.connectedPlatforms(),
    refetchOnMount: 'always',
    refetchOnWindowFocus: 'always',
  })

  const trigger = mentionTrigger(text, caret)
  const open = trigger !== undefined && trigger.at !== dismissedAt
  const candidates = isFetching || isError ? [] : (data ?? []).filter(({ conectada }) => conectada)
  const matches = open
    ? candidates.filter(({ nombre }) => foldForSearch(nombre).includes(foldForSearch(trigger.query)))
    : []
  const highlighted = choice.text === text && choice.caret === caret ? Math.min(choice.index, matches.length - 1) : 0
  const highlight = (index: number) => setChoice({ text, caret, index })

  // The text in which the user pressed Enter while the names were still loading. As soon as the names arrive, the first
  // match is inserted. If the user presses Enter again before that, the message is sent.
  const [awaiting, setAwaiting] = useState('')
  useEffect(() => {
    if (isFetching) return
    const match = matches[highlighted]
    if (awaiting === text && match) insert(match)
    setAwaiting('')
  }, [isFetching])

  // Retry each time the list opens, as the error text promises.
  useEffect(() => {
    if (open && isError) void refetch()
  }, [open])

  /** Returns the key of the text that explains why the list is empty. */
  function emptyListTextKey() {
    if (isFetching) return 'composer.loading'
    if (isError) return 'composer.connections_error'
    return candidates.length ? 'composer.mention_none' : 'composer.connections_empty'
  }

  function insert({ nombre }: Platform) {
    const head = `${text.slice(0, trigger?.at)}@${nombre} `
    draft.editAndFocus(head + text.slice(caret), head.length)
    setCaret(head.length)
  }

  function onEdit(caretNow: number) {
    setCaret(caretNow)
    setDismissedAt(-1)
  }

  function startMention() {
    const begun = text ? `${text.trimEnd()} @` : '@'
    draft.editAndFocus(begun)
    onEdit(begun.length)
  }

  /** Handles the keys of the open list. Calls `preventDefault` for those that it has handled. */
  function onKeyDown(event: KeyboardEvent) {
    if (!open) return
    const { key } = event
    const match = matches[highlighted]
    if (key === 'Escape') setDismissedAt(trigger.at)
    else if (match && key === 'ArrowDown') highlight((highlighted + 1) % matches.length)
    else if (match && key === 'ArrowUp') highlight((highlighted || matches.length) - 1)
    else if (match && (key === 'Enter' || key === 'Tab') && isUnshiftedKey(event)) insert(match)
    else if (isFetching && awaiting !== text && key === 'Enter' && isUnshiftedKey(event)) setAwaiting(text)
    else return
    event.preventDefault()
  }

  return {
    open,
    matches,
    highlighted,
    emptyListTextKey,
    highlight,
    insert,
    startMention,
    onEdit,
    setCaret,
    onKeyDown,
  } as const
}

export type Mentions = ReturnType<typeof useMentions>
