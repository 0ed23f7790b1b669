import { createStore, useStore } from '#base/store.ts'
import { type Language, screenLanguage } from '#locale/language.ts'

type ConfirmOptions = {
  message: string
  title?: string
  confirm?: string
  danger?: boolean
  /** Of the question, where it is not the screen's: the frame speaks the user's. */
  language?: Language
}
type PromptOptions = Omit<ConfirmOptions, 'danger'> & { placeholder?: string; initial?: string }
type DialogOptions = ConfirmOptions & PromptOptions & { kind: 'confirm' | 'prompt' | 'alert' }

export type DialogRequest = DialogOptions & {
  id: number
  language: Language
  /** The field's text (empty where there is no field) for the main button, null for every other way out. */
  settle: (answer: string | null) => void
}

const pending = createStore<DialogRequest | null>(null)
let lastId = 0

function openDialog(question: DialogOptions): Promise<string | null> {
  dismissDialog()
  return new Promise((resolve) => {
    lastId += 1
    const request: DialogRequest = {
      language: screenLanguage(),
      ...question,
      id: lastId,
      settle(answer) {
        if (pending.get() === request) pending.set(null)
        resolve(answer)
      },
    }
    pending.set(request)
  })
}

/** Read the record and its version before asking: what the question showed is what must be sent. */
export const confirmDialog = async (options: ConfirmOptions) =>
  (await openDialog({ ...options, kind: 'confirm' })) !== null

/** The text exactly as typed, or null when cancelled. */
export const promptDialog = (options: PromptOptions) => openDialog({ ...options, kind: 'prompt' })

export async function alertDialog(message: string, title?: string): Promise<void> {
  await openDialog({ message, title, kind: 'alert' })
}

export const dismissDialog = () => pending.get()?.settle(null)
export const usePendingDialog = () => useStore(pending)
