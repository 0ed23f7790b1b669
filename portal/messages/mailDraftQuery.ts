// The mail page and the chat's card cache a draft under the same key, so both must store it in the same form.
import { queryOptions } from '@tanstack/react-query'
import { asText, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutage } from '#core/api/errors.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { textsOf } from './cards/parts/cardValues.ts'
import { OUTGOING_MAIL_QUERY_KEY as ROOT } from './mailForm.ts'

export const DRAFTS_POLL_MS = 10_000

function throwUnreadableDraft(): never {
  throw new Error('Algo falló al traer este correo. Volvé a intentar.')
}

const checkedRows = <Row>(rows: Row[]): Row[] => (Array.isArray(rows) ? rows.filter(isRecord) : throwUnreadableDraft())

/** Fills in the missing fields of a draft. The assistant writes drafts too, and may omit any field. */
export const withDraftDefaults = (draft: OutgoingMailDraft): OutgoingMailDraft => ({
  ...draft,
  to: textsOf(draft.to),
  cc: textsOf(draft.cc),
  subject: asText(draft.subject),
  body: asText(draft.body),
  attachments: checkedRows(draft.attachments ?? []).map(({ id, name }) => ({ id, name: name || 'Archivo' })),
})

export const mailDraftQuery = (id: string) =>
  queryOptions({
    queryKey: [...ROOT, 'draft', id],
    async queryFn() {
      const draft = await apiClient.outgoingMailDraft(id)
      return draft?.id ? withDraftDefaults(draft) : throwUnreadableDraft()
    },
    staleTime: 0,
    // Do not retry for a mail that no longer exists, such as one that was just discarded.
    retry: (failures, error) => failures < 1 && isOutage(error),
    refetchInterval: DRAFTS_POLL_MS,
  })
