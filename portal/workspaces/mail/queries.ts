import { queryOptions } from '@tanstack/react-query'
import { asText } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { completed, DRAFTS_POLL_MS, listOf } from '#messages/mailDraftQuery.ts'
import { OUTGOING_MAIL_QUERY_KEY as ROOT } from '#messages/mailForm.ts'

const FEED_POLL_MS = 15_000
const RARELY_CHANGES_MS = 60_000

export const MAIL_KEYS = [ROOT]

export const statusQuery = queryOptions({
  queryKey: [...ROOT, 'status'],
  async queryFn() {
    const status = await apiClient.outgoingMailStatus()
    return { ...status, accounts: listOf(status.accounts), providers: listOf(status.providers) }
  },
  refetchOnWindowFocus: 'always',
})

export const readDrafts = async () => listOf(await apiClient.outgoingMailDrafts()).map(completed)

export const draftsQuery = queryOptions({
  queryKey: [...ROOT, 'drafts'],
  queryFn: readDrafts,
  refetchInterval: DRAFTS_POLL_MS,
})

export const feedQuery = queryOptions({
  queryKey: [...ROOT, 'invoicing-feed'],
  queryFn: async () => listOf(await apiClient.outgoingMailInvoicingFeed()),
  refetchInterval: FEED_POLL_MS,
})

export const contactsQuery = queryOptions({
  queryKey: [...ROOT, 'contacts'],
  queryFn: async () => listOf(await apiClient.outgoingMailContacts()).filter(({ email }) => email),
  staleTime: RARELY_CHANGES_MS,
})

export const signatureQuery = queryOptions({
  queryKey: [...ROOT, 'signature'],
  async queryFn() {
    const saved = await apiClient.outgoingMailSignature()
    return { text: asText(saved?.text), autoAppend: saved?.autoAppend ?? true }
  },
  staleTime: RARELY_CHANGES_MS,
})

export const templatesQuery = queryOptions({
  queryKey: [...ROOT, 'templates'],
  queryFn: async () => listOf(await apiClient.outgoingMailTemplates()),
  staleTime: RARELY_CHANGES_MS,
})

export const attachableInvoicesQuery = queryOptions({
  queryKey: [...ROOT, 'attachable-invoices'],
  queryFn: async () => listOf(await apiClient.outgoingMailAttachableInvoices()),
})
