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
   * The language of the dialog. By default, the language of the page. The frame passes the user's language, because
   * some pages are always in Spanish.
   */
  language?: Language
}
type PromptOptions = Omit<ConfirmOptions, 'danger'> & { placeholder?: string; initial?: string }
type DialogOptions = ConfirmOptions & PromptOptions & { kind: 'confirm' | 'prompt' | 'alert' }

export type DialogRequest = DialogOptions & {
  id: number
  language: Language
  /**
   * Closes the dialog and sets its result. The main button passes the typed text, or an empty text if the dialog has no
   * field. Every other way to close the dialog passes null.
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
