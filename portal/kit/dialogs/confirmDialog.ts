import { createStore, useStore } from '#base/store.ts'
import { resumeActionAfter } from '#core/api/write.ts'
import { type Language, screenLanguage } from '#locale/language.ts'

type ConfirmOptions = {
  message: string
  title?: string
  /** The label of the main button. */
  confirm?: string
  danger?: boolean
  /**
   * The language of the dialog, if it differs from the screen's. The frame uses the user's language, even around a page
   * that is always in Spanish.
   */
  language?: Language
}
type PromptOptions = Omit<ConfirmOptions, 'danger'> & { placeholder?: string; initial?: string }
type DialogOptions = ConfirmOptions & PromptOptions & { kind: 'confirm' | 'prompt' | 'alert' }

export type DialogRequest = DialogOptions & {
  id: number
  language: Language
  /**
   * Closes the dialog and returns its result: the field's text for the main button (empty without a field), null for
   * every other way to close it.
   */
  settle: (result: string | null) => void
}

const pending = createStore<DialogRequest | null>(null)
let lastId = 0

function openDialog(options: DialogOptions): Promise<string | null> {
  dismissDialog()
  return new Promise((resolve) => {
    lastId += 1
    const request: DialogRequest = {
      language: screenLanguage(),
      ...options,
      id: lastId,
      settle(result) {
        if (pending.get() === request) pending.set(null)
        resolve(result)
      },
    }
    pending.set(request)
  })
}

/** Read the record and its version before calling this, so that you send exactly what the user has confirmed. */
export const confirmDialog = async (options: ConfirmOptions) =>
  (await resumeActionAfter(() => openDialog({ ...options, kind: 'confirm' }))) !== null

/** Resolves to the text exactly as typed, or to null if the user cancels. */
export const promptDialog = (options: PromptOptions) => openDialog({ ...options, kind: 'prompt' })

export async function alertDialog(message: string, title?: string): Promise<void> {
  await openDialog({ message, title, kind: 'alert' })
}

export const dismissDialog = () => pending.get()?.settle(null)
export const usePendingDialog = () => useStore(pending)
