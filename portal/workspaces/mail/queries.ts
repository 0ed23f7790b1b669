import { queryOptions } from '@tanstack/react-query'
import { asList, asText, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutage } from '#core/api/errors.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { OUTGOING_MAIL_QUERY_KEY as ROOT } from '#messages/mailForm.ts'

const DRAFTS_POLL_MS = 10_000
const FEED_POLL_MS = 15_000
const RARELY_CHANGES_MS = 60_000

export const MAIL_KEYS = [ROOT]

function unreadable(): never {
  throw new Error('No pudimos leer la respuesta del servidor.')
}

export const listOf = <Row>(rows: Row[]): Row[] => (Array.isArray(rows) ? rows.filter(isRecord) : unreadable())

const textsOf = (value: unknown) => asList(value).map(asText).filter(Boolean)

/** The assistant writes drafts too, and may leave any part of one out. */
const completed = (draft: OutgoingMailDraft): OutgoingMailDraft => ({
  ...draft,
  to: textsOf(draft.to),
  cc: textsOf(draft.cc),
  subject: asText(draft.subject),
  body: asText(draft.body),
  attachments: listOf(draft.attachments ?? []).map(({ id, name }) => ({ id, name: name || 'Archivo' })),
})

export const statusQuery = queryOptions({
  queryKey: [...ROOT, 'status'],
  async queryFn() {
    const status = await apiClient.outgoingMailStatus()
    return { ...status, accounts: listOf(status.accounts), providers: listOf(status.providers) }
  },
})

export const draftsQuery = queryOptions({
  queryKey: [...ROOT, 'drafts'],
  queryFn: async () => listOf(await apiClient.outgoingMailDrafts()).map(completed),
  refetchInterval: DRAFTS_POLL_MS,
})

export const draftQuery = (id: string) =>
  queryOptions({
    queryKey: [...ROOT, 'draft', id],
    async queryFn() {
      const draft = await apiClient.outgoingMailDraft(id)
      return draft?.id ? completed(draft) : unreadable()
    },
    staleTime: 0,
    // A mail that is gone, such as the one just discarded, is not worth waiting for.
    retry: (failures, error) => failures < 1 && isOutage(error),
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
