// Passes text and files to a composer elsewhere on the page, which is addressed by its draft id.
import type { Attachment } from '#core/chat/attachments.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'
import { loadDraft, NEW_CHAT, saveDraft } from '#core/drafts.ts'
import { announceTextRemoved } from '#core/otherTabs.ts'

function listenOnWindow(name: string, listener: (event: Event) => void) {
  window.addEventListener(name, listener)
  return () => window.removeEventListener(name, listener)
}

/** Creates an event that passes a text to one composer. If that composer is not on screen, the text is lost. */
function createTextEvent(name: string) {
  return {
    emit(draftId: string | undefined, text: string) {
      window.dispatchEvent(new CustomEvent(name, { detail: { draftId, text } }))
    },
    on: (draftId: string | undefined, handler: (text: string) => void) =>
      listenOnWindow(name, (event) => {
        const { detail } = event as CustomEvent<{ draftId?: string; text: string }>
        if (detail.draftId === (draftId ?? NEW_CHAT)) handler(detail.text)
      }),
  }
}

export const { emit: emitComposerInsert, on: onComposerInsert } = createTextEvent('brivok:composer-insert')
export const { emit: emitComposerDraft, on: onComposerDraft } = createTextEvent('brivok:composer-draft')
/** Removes a text that `returnToComposer` has put into the composer, unless the user has changed it. */
export const { emit: withdrawFromComposer, on: onComposerWithdraw } = createTextEvent('brivok:composer-withdraw')

/** Moves the focus to the conversation's composer. Use this if the focused control is about to disappear. */
export const returnFocusToComposer = (conversationId: string) =>
  window.dispatchEvent(new Event(`brivok:composer-focus:${conversationId}`))
export const onComposerFocus = (conversationId: string, handler: () => void) =>
  listenOnWindow(`brivok:composer-focus:${conversationId}`, handler)

/** Calls `drain` now, for items that are already waiting, and again with each event. */
function drainNowAndOn(eventName: string, drain: () => void) {
  const stop = listenOnWindow(eventName, drain)
  drain()
  return stop
}

const FILES_EVENT = 'brivok:composer-files'
const pendingComposerFiles: File[] = []

/** Passes files to the new chat's composer. They wait until that composer is on screen. */
export function queueComposerFiles(files: File[]) {
  pendingComposerFiles.push(...files)
  window.dispatchEvent(new Event(FILES_EVENT))
}

export function onComposerFiles(handler: (files: File[]) => void) {
  return drainNowAndOn(FILES_EVENT, () => {
    if (pendingComposerFiles.length) handler(pendingComposerFiles.splice(0))
  })
}

/** The section from which a message was sent, and a description of what it showed. */
export type MessageOrigin = Pick<ChatSendOptions, 'seccion' | 'contexto'>
export type ReturnedMessage = {
  text: string
  files?: Attachment[]
  /** Undefined for all companies. If the property is missing, the company picked in the composer is used. */
  sociedad?: string
  origin?: MessageOrigin
  /** Why the message was rejected. Empty if it has not been sent yet. */
  reason: string
}

const RETURN_EVENT = 'brivok:composer-return'
const returned = new Map<string, ReturnedMessage>()

const composerTexts = new Map<string, () => string>()

/**
 * Registers a function that returns the text of a composer on screen. Its stored draft is not reliable: another tab may
 * have overwritten it.
 */
export function registerComposerTextGetter(draftId: string | undefined, getText: () => string) {
  composerTexts.set(draftId ?? NEW_CHAT, getText)
  return () => void composerTexts.delete(draftId ?? NEW_CHAT)
}

/**
 * Puts a text that the user has not written into the composer, without moving the focus. Does nothing if the user has
 * already typed something, since both could then be sent together by mistake.
 */
export function suggestToComposer(draftId: string, text: string) {
  if (composerTexts.get(draftId)?.()) return 'rejected'
  emitComposerDraft(draftId, text)
  return 'placed'
}

/**
 * Returns an unsent message to its composer, which may not be on screen now. The text is added to the stored draft at
 * once, above what was typed since, so that it survives an expired session.
 */
export function returnToComposer(draftId: string | undefined, message: ReturnedMessage) {
  const key = draftId ?? NEW_CHAT
  const typed = composerTexts.get(key)?.() ?? loadDraft(key)
  const text = [message.text, typed].filter(Boolean).join('\n\n')
  saveDraft(key, text)
  returned.set(key, { ...message, text, files: [...(message.files ?? []), ...(returned.get(key)?.files ?? [])] })
  window.dispatchEvent(new Event(RETURN_EVENT))
}

const successors = new Map<string, string>()

/** Declares that the composer `to` will replace `from`. When `from` unmounts, its text and files move there. */
export const setComposerSuccessor = (from: string, to: string) => successors.set(from, to)

/**
 * Moves the unsent text and files of a composer that unmounts to the composer that replaces it, and returns the draft
 * id of that composer. The caller passes them as `unsent`, because another tab may have overwritten the stored draft.
 */
export function moveUnsentToSuccessor(from: string, unsent: { text: string; files: Attachment[] }) {
  const to = successors.get(from)
  successors.delete(from)
  if (!to || !(unsent.text || unsent.files.length)) return to
  if (loadDraft(from) === unsent.text) saveDraft(from, '')
  announceTextRemoved(from, unsent.text)
  const alreadyReturned = returned.get(to)
  const text = [loadDraft(to), unsent.text].filter(Boolean).join('\n\n')
  saveDraft(to, text)
  // The next composer loads the text from its stored draft. Files, and a text that did not fit into the full storage,
  // are missing there. Pass these on as a returned message.
  if (alreadyReturned || unsent.files.length || loadDraft(to) !== text)
    returned.set(to, {
      reason: '',
      ...alreadyReturned,
      text,
      files: [...(alreadyReturned?.files ?? []), ...unsent.files],
    })
  return to
}

/**
 * Calls the handler for a returned message. Its `text` replaces the composer's text; its `files` are added to those
 * attached.
 */
export function onComposerReturn(draftId: string | undefined, handler: (message: ReturnedMessage) => void) {
  const key = draftId ?? NEW_CHAT
  return drainNowAndOn(RETURN_EVENT, () => {
    const message = returned.get(key)
    returned.delete(key)
    if (message) handler(message)
  })
}

export function resetComposerBus() {
  pendingComposerFiles.length = 0
  returned.clear()
  successors.clear()
}
