import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { filterOutgoingMail, type MailView } from '#messages/mailForm.ts'
import { draftsQuery, feedQuery } from '../queries.ts'

const DRAFT_VIEWS = ['all', 'draft', 'sent', 'review'] as const

/** How many mails each view holds, whatever is searched for. Missing while it is not known. */
export function useMailCounts(): Partial<Record<MailView, number>> {
  const drafts = useQuery(draftsQuery)
  const feed = useQuery(feedQuery)
  const known = drafts.error ? undefined : drafts.data
  const counts = useMemo(
    () => known && Object.fromEntries(DRAFT_VIEWS.map((view) => [view, filterOutgoingMail(known, view).length])),
    [known],
  )
  return { ...counts, invoicing: feed.error ? undefined : feed.data?.length }
}
