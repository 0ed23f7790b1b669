import { queryOptions } from '@tanstack/react-query'
import { asText } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { DRAFTS_POLL_MS, fillDraftDefaults } from '#messages/mailDraftQuery.ts'
import { OUTGOING_MAIL_QUERY_KEY as ROOT } from '#messages/mailForm.ts'

const FEED_POLL_MS = 15_000
const RARELY_CHANGES_MS = 60_000

export const MAIL_KEYS = [ROOT]

export const statusQuery = queryOptions({
  queryKey: [...ROOT, 'status'],
  queryFn: apiClient.outgoingMailStatus,
  refetchOnWindowFocus: 'always',
})

export const fetchDrafts = async () => (await apiClient.outgoingMailDrafts()).map(fillDraftDefaults)

export const draftsQuery = queryOptions({
  queryKey: [...ROOT, 'drafts'],
  queryFn: fetchDrafts,
  refetchInterval: DRAFTS_POLL_MS,
})

export const feedQuery = queryOptions({
  queryKey: [...ROOT, 'invoicing-feed'],
  queryFn: apiClient.outgoingMailInvoicingFeed,
  refetchInterval: FEED_POLL_MS,
})

export const contactsQuery = queryOptions({
  queryKey: [...ROOT, 'contacts'],
  queryFn: async () => (await apiClient.outgoingMailContacts()).filter(({ email }) => email),
  staleTime: RARELY_CHANGES_MS,
})

export const signatureQuery = queryOptions({
  queryKey: [...ROOT, 'signature'],
  async queryFn() {
    const { text, autoAppend } = await apiClient.outgoingMailSignature()
    return { text: asText(text), autoAppend: autoAppend ?? true }
  },
  staleTime: RARELY_CHANGES_MS,
})

export const templatesQuery = queryOptions({
  queryKey: [...ROOT, 'templates'],
  queryFn: apiClient.outgoingMailTemplates,
  staleTime: RARELY_CHANGES_MS,
})

export const attachableInvoicesQuery = queryOptions({
  queryKey: [...ROOT, 'attachable-invoices'],
  queryFn: apiClient.outgoingMailAttachableInvoices,
})
