import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { MailDraftAction, OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { mailProviderName } from '../mailboxes.ts'
import { formatSendSummary, subjectOrPlaceholder } from '../mailLabels.ts'
import { draftsQuery, MAIL_KEYS } from '../queries.ts'

/**
 * Sends drafts, saves them in the mailbox of the user, and discards them. Each request contains the version that the
 * confirmation dialog has shown, so the server rejects it if the draft has been changed since then.
 */
export function useDraftActions(onDiscarded: (id: string) => void) {
  const cache = useQueryClient()
  const action = useAction()
  const [lastDraftId, setLastDraftId] = useState<string>()

  function run(name: string, { id }: OutgoingMailDraft, task: () => Promise<unknown>) {
    setLastDraftId(id)
    return action.run(task, { name: `${name} ${id}`, refresh: MAIL_KEYS })
  }

  async function confirmDraftAction(
    kind: MailDraftAction,
    draft: OutgoingMailDraft,
    from: string,
    hasNewText?: boolean,
  ) {
    const { id, version, provider } = draft
    const dialog =
      kind === 'send'
        ? { title: 'Enviar este correo', message: formatSendSummary(draft, from, hasNewText), confirm: 'Enviar correo' }
        : {
            title: `Guardar en ${mailProviderName(provider)}`,
            message: 'Se guarda una copia en Borradores de tu cuenta conectada. Después podés continuar desde ahí.',
            confirm: 'Guardar borrador',
          }
    if (!(await confirmDialog(dialog))) return
    await run(kind, draft, () => apiClient.outgoingMailAct(id, { action: kind, version, confirmed: true }))
  }

  async function discard(draft: OutgoingMailDraft) {
    const { id, version, subject } = draft
    const message = `¿Descartás «${subjectOrPlaceholder(subject)}»?`
    if (!(await confirmDialog({ title: 'Descartar borrador', message, confirm: 'Descartar', danger: true }))) return
    await run('discard', draft, async () => {
      await apiClient.outgoingMailDiscard(id, { version, confirmed: true })
      // Remove the draft from the cached list, so that it cannot be opened before the list is refetched.
      cache.setQueryData(draftsQuery.queryKey, (drafts) => drafts?.filter((draft) => draft.id !== id))
      onDiscarded(id)
    })
  }

  const { busy, running, dismiss } = action
  const errorOf = (id: string) => (id === lastDraftId ? action.error : undefined)
  return { busy, sending: busy && !running?.startsWith('discard'), dismiss, errorOf, confirmDraftAction, discard }
}

export type DraftActions = ReturnType<typeof useDraftActions>
