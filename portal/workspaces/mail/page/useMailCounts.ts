import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { filterOutgoingMail, type MailView } from '#messages/mailForm.ts'
import { draftsQuery, feedQuery } from '../queries.ts'

const DRAFT_VIEWS = ['all', 'draft', 'sent', 'review'] as const

/**
 * Returns the number of mails in each view, regardless of the search. A number is undefined while it is loading, and
 * null if it cannot be fetched.
 */
export function useMailCounts(): Partial<Record<MailView, number | null>> {
  const drafts = useQuery(draftsQuery)
  const feed = useQuery(feedQuery)
  const known = drafts.data ?? (drafts.error ? null : undefined)
  const counts = useMemo(
    () => Object.fromEntries(DRAFT_VIEWS.map((view) => [view, known && filterOutgoingMail(known, view).length])),
    [known],
  )
  return { ...counts, invoicing: feed.data?.length ?? (feed.error ? null : undefined) }
}
