// The mail page and the chat's card read a draft under the same key, so both must hold it in the same shape.
import { queryOptions } from '@tanstack/react-query'
import { asText, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutage } from '#core/api/errors.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { textsOf } from './cards/parts/cardValues.ts'
import { OUTGOING_MAIL_QUERY_KEY as ROOT } from './mailForm.ts'

export const DRAFTS_POLL_MS = 10_000

function unreadable(): never {
  throw new Error('No pudimos leer la respuesta del servidor.')
}

const listOf = <Row>(rows: Row[]): Row[] => (Array.isArray(rows) ? rows.filter(isRecord) : unreadable())

/** The assistant writes drafts too, and may leave any part of one out. */
export const completed = (draft: OutgoingMailDraft): OutgoingMailDraft => ({
  ...draft,
  to: textsOf(draft.to),
  cc: textsOf(draft.cc),
  subject: asText(draft.subject),
  body: asText(draft.body),
  attachments: listOf(draft.attachments ?? []).map(({ id, name }) => ({ id, name: name || 'Archivo' })),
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
