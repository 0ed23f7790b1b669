// The query for a draft mail. The mail page and the chat's card share the cached draft, so both must store it in the
// same form.
import { queryOptions } from '@tanstack/react-query'
import { asText, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutage } from '#core/api/errors.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { nonBlankTexts } from './cards/parts/cardValues.ts'
import { OUTGOING_MAIL_QUERY_KEY as ROOT } from './mailForm.ts'

export const DRAFTS_POLL_MS = 10_000

function throwUnreadableDraft(): never {
  throw new Error('Algo falló al traer este correo. Volvé a intentar.')
}

const recordsOrThrow = <Row>(rows: Row[]): Row[] =>
  Array.isArray(rows) ? rows.filter(isRecord) : throwUnreadableDraft()

/** Fills in the missing fields of a draft. The assistant writes drafts too, and may omit any field. */
export const fillDraftDefaults = (draft: OutgoingMailDraft): OutgoingMailDraft => ({
  ...draft,
  to: nonBlankTexts(draft.to),
  cc: nonBlankTexts(draft.cc),
  subject: asText(draft.subject),
  body: asText(draft.body),
  attachments: recordsOrThrow(draft.attachments ?? []).map(({ id, name }) => ({ id, name: name || 'Archivo' })),
})

export const mailDraftQuery = (id: string) =>
  queryOptions({
    queryKey: [...ROOT, 'draft', id],
    async queryFn() {
      const draft = await apiClient.outgoingMailDraft(id)
      return draft?.id ? fillDraftDefaults(draft) : throwUnreadableDraft()
    },
    staleTime: 0,
    // Do not retry for a mail that no longer exists, such as one that was just discarded.
    retry: (failures, error) => failures < 1 && isOutage(error),
    refetchInterval: DRAFTS_POLL_MS,
  })
