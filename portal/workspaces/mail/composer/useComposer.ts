import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { withReason } from '#core/api/errors.ts'
import type { AttachableInvoice } from '#core/api/outgoingMailRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { MailForm } from '#messages/mailForm.ts'
import { defaultProvider } from '../mailboxes.ts'
import type { MailUrl } from '../page/useMailUrl.ts'
import { draftsQuery, fetchDrafts, MAIL_KEYS, signatureQuery, statusQuery } from '../queries.ts'
import {
  type ComposerStart,
  type ComposeState,
  findSavedDraft,
  initialMailForm,
  isOutdated,
  toDraftPayload,
  toNewDraftPayload,
  withInvoicePdf,
  withoutAttachment,
} from './composition.ts'
import type { RecoveredMail } from './recovery.ts'

/**
 * The check after a lost response, if the drafts were not loaded before the save. Without them, the new draft cannot be
 * distinguished from an older one with the same text.
 */
const rejectWithoutPreviousDrafts = () => Promise.reject<never>(new Error('The drafts were not known before the save.'))

/**
 * Holds the mail that is being written. `open` and `close` discard unsaved changes without asking: the page runs the
 * leave check first.
 */
export function useComposer({ draftId, isNew }: MailUrl) {
  const status = useQuery(statusQuery)
  const signature = useQuery(signatureQuery)
  const { data: drafts } = useQuery(draftsQuery)
  const [store] = useState(() => createStore<ComposeState | undefined>(undefined))
  const composition = useStore(store)
  const saving = useAction()
  // The server rejects every save that is based on an outdated version. Save the edit as a new draft, so that neither
  // version is lost.
  const savesAsNew = Boolean(saving.error && composition && drafts && isOutdated(composition, drafts))

  /** Changes the open mail. Does nothing if a late response calls it after another mail has been opened. */
  function update(change: (state: ComposeState) => ComposeState) {
    const state = stateIfSameMail()
    if (state) store.set(change(state))
  }
  const stateIfSameMail = () => (store.get()?.key === composition?.key ? store.get() : undefined)

  const ready = !status.isPending && !signature.isPending

  function open(start: ComposerStart) {
    // The new mail needs the account and the signature. `followUrl` opens it once they are loaded.
    if (start.mode === 'new' && !start.template && !ready) return close()
    resume({
      base: start.mode === 'edit' ? start.draft : undefined,
      form: initialMailForm(start, defaultProvider(status.data), signature.data),
      extraAttachments: [],
    })
  }

  function resume(mail: RecoveredMail) {
    saving.dismiss()
    store.set({ ...mail, key: crypto.randomUUID() })
  }

  const close = () => store.set(undefined)

  // Links, reloads and the browser's back button change the URL without calling `open` or `close`.
  const followUrl = useEffectEvent((selected: string | undefined, wantsNew: boolean, canOpen: boolean) => {
    const state = store.get()
    if (state && (state.base ? state.base.id !== selected : !wantsNew)) close()
    if (wantsNew && canOpen && !store.get()) open({ mode: 'new' })
  })
  const opensNewMail = isNew && ready
  useEffect(() => followUrl(draftId, isNew, opensNewMail), [draftId, isNew, opensNewMail])

  function attachInvoicePdf(invoice: AttachableInvoice) {
    const attaching = apiClient.outgoingMailAttachInvoice(invoice.id).then(
      (pdf) => {
        update((state) => ({ ...withInvoicePdf(state, invoice, pdf), attaching: undefined }))
        return true
      },
      (error) => {
        const attachError = withReason(`No pudimos adjuntar ${invoice.label} ${invoice.number}.`, error)
        update((state) => ({ ...state, attaching: undefined, attachError }))
        return false
      },
    )
    update((state) => ({ ...state, attaching, attachError: undefined }))
  }

  /** Saves the mail. If a PDF is still being attached, it waits for the PDF, and saves nothing if attaching fails. */
  async function save(onSaved: (id: string) => void) {
    let savedId: string | undefined
    await saving.run(
      async () => {
        const state = (await stateIfSameMail()?.attaching) === false ? undefined : stateIfSameMail()
        if (!state) return
        const payload = savesAsNew ? toNewDraftPayload(toDraftPayload(state)) : toDraftPayload(state)
        const saved = await apiClient.outgoingMailPrepare(payload, async () =>
          findSavedDraft(payload, drafts ?? (await rejectWithoutPreviousDrafts()), await fetchDrafts()),
        )
        savedId = saved.id
      },
      { refresh: MAIL_KEYS },
    )
    if (savedId && stateIfSameMail()) onSaved(savedId)
  }

  return {
    composition,
    signature: signature.data,
    saving: saving.busy,
    saveError: saving.error,
    savesAsNew,
    open,
    resume,
    close,
    save,
    attachInvoicePdf,
    edit: (fields: Partial<MailForm>) => update((state) => ({ ...state, form: { ...state.form, ...fields } })),
    detach: (id: string) => update((state) => withoutAttachment(state, id)),
  }
}

export type Composer = ReturnType<typeof useComposer>
