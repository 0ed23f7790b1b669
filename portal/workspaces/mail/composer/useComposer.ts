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
  asNewDraft,
  type ComposeState,
  findSavedDraft,
  isOutdated,
  type Opening,
  openingForm,
  payloadOf,
  withInvoicePdf,
  withoutAttachment,
} from './composition.ts'
import type { RecoveredMail } from './recovery.ts'

/** Without the list as it was, a new mail cannot be told from an older one with the same words. */
const rejectUnknownDrafts = () => Promise.reject<never>(new Error('The drafts were not known before the save.'))

/** The mail being written. It asks nothing: the page runs the leave check before `open` and `close`. */
export function useComposer({ draftId, isNew }: MailUrl) {
  const status = useQuery(statusQuery)
  const signature = useQuery(signatureQuery)
  const { data: drafts } = useQuery(draftsQuery)
  const [store] = useState(() => createStore<ComposeState | undefined>(undefined))
  const composition = useStore(store)
  const saving = useAction()
  // Such an edit would be refused for ever, and the newer version is somebody's work too: both are kept.
  const savesAsNew = Boolean(saving.error && composition && drafts && isOutdated(composition, drafts))

  /** Only ever changes the mail that was open when this was drawn, however late it is called. */
  function update(change: (state: ComposeState) => ComposeState) {
    const state = stateIfSameMail()
    if (state) store.set(change(state))
  }
  const stateIfSameMail = () => (store.get()?.key === composition?.key ? store.get() : undefined)

  function open(opening: Opening) {
    resume({
      base: opening.mode === 'edit' ? opening.draft : undefined,
      form: openingForm(opening, defaultProvider(status.data), signature.data),
      extraAttachments: [],
    })
  }

  function resume(mail: RecoveredMail) {
    saving.dismiss()
    store.set({ ...mail, key: crypto.randomUUID() })
  }

  const close = () => store.set(undefined)

  // A link, a reload and the browser's way back change the address without a step of the page's.
  const ready = !status.isPending && !signature.isPending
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

  /** Waits for a PDF that is on its way, and saves nothing if that fails. */
  async function save(onSaved: (id: string) => void) {
    let savedId: string | undefined
    await saving.run(
      async () => {
        const state = (await stateIfSameMail()?.attaching) === false ? undefined : stateIfSameMail()
        if (!state) return
        const payload = savesAsNew ? asNewDraft(payloadOf(state)) : payloadOf(state)
        const saved = await apiClient.outgoingMailPrepare(payload, async () =>
          findSavedDraft(payload, drafts ?? (await rejectUnknownDrafts()), await fetchDrafts()),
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
