import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { addErrorReason } from '#core/api/errors.ts'
import type { AttachableInvoice } from '#core/api/outgoingMailRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { MailForm } from '#messages/mailForm.ts'
import { defaultMailProvider } from '../mailboxes.ts'
import type { MailUrl } from '../page/useMailUrl.ts'
import { draftsQuery, fetchDrafts, MAIL_KEYS, signatureQuery, statusQuery } from '../queries.ts'
import {
  addInvoicePdf,
  type ComposerStart,
  type ComposeState,
  createInitialMailForm,
  findSavedDraft,
  isDraftOutdated,
  removeMailAttachment,
  toDraftPayload,
  toNewDraftPayload,
} from './composition.ts'
import type { RecoveredMail } from './recovery.ts'

/**
 * Makes the search for the saved draft fail if the earlier drafts are unknown. Without them, the new draft cannot be
 * distinguished from an older one with the same text.
 */
const throwDraftsUnknown = () => Promise.reject<never>(new Error('The drafts were not known before the save.'))

/**
 * Holds the mail that is being written. `open` and `close` discard unsaved changes, so the page must ask for
 * confirmation first.
 */
export function useComposer({ draftId, isNew }: MailUrl) {
  const status = useQuery(statusQuery)
  const signature = useQuery(signatureQuery)
  const { data: drafts } = useQuery(draftsQuery)
  const [store] = useState(() => createStore<ComposeState | undefined>(undefined))
  const composition = useStore(store)
  const saving = useAction()
  // If the draft was changed elsewhere, the server rejects every save. Save the text as a new draft, so that neither
  // version is lost.
  const savesAsNew = Boolean(saving.error && composition && drafts && isDraftOutdated(composition, drafts))

  /** Changes the open mail. Does nothing if a late response calls it after another mail has been opened. */
  function update(change: (state: ComposeState) => ComposeState) {
    const state = stateIfSameMail()
    if (state) store.set(change(state))
  }
  const stateIfSameMail = () => (store.get()?.key === composition?.key ? store.get() : undefined)

  const ready = !status.isPending && !signature.isPending

  function open(start: ComposerStart) {
    // A new mail needs the account and the signature. If they are still loading, `followUrl` opens the mail later.
    if (start.mode === 'new' && !start.template && !ready) return close()
    resume({
      base: start.mode === 'edit' ? start.draft : undefined,
      form: createInitialMailForm(start, defaultMailProvider(status.data), signature.data),
      extraAttachments: [],
    })
  }

  function resume(mail: RecoveredMail) {
    saving.dismiss()
    store.set({ ...mail, key: crypto.randomUUID() })
  }

  const close = () => store.set(undefined)

  // Opens or closes the composer when a link, a reload or the browser's back button has changed the URL.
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
        update((state) => ({ ...addInvoicePdf(state, invoice, pdf), attaching: undefined }))
        return true
      },
      (error) => {
        const attachError = addErrorReason(`No pudimos adjuntar ${invoice.label} ${invoice.number}.`, error)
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
          findSavedDraft(payload, drafts ?? (await throwDraftsUnknown()), await fetchDrafts()),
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
    detach: (id: string) => update((state) => removeMailAttachment(state, id)),
  }
}

export type Composer = ReturnType<typeof useComposer>
