// Hands text and files to a composer that the sender holds no reference to.
import type { Attachment } from '#core/chat/attachments.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'
import { loadDraft, NEW_CHAT, saveDraft } from '#core/drafts.ts'
import { announceTaken } from '#core/otherTabs.ts'

function listen(name: string, listener: (event: Event) => void) {
  window.addEventListener(name, listener)
  return () => window.removeEventListener(name, listener)
}

/** A text for a composer that is not on screen is lost. */
function textChannel(name: string) {
  return {
    emit(draftId: string | undefined, text: string) {
      window.dispatchEvent(new CustomEvent(name, { detail: { draftId, text } }))
    },
    on: (draftId: string | undefined, handler: (text: string) => void) =>
      listen(name, (event) => {
        const { detail } = event as CustomEvent<{ draftId?: string; text: string }>
        if (detail.draftId === (draftId ?? NEW_CHAT)) handler(detail.text)
      }),
  }
}

export const { emit: emitComposerInsert, on: onComposerInsert } = textChannel('brivok:composer-insert')
export const { emit: emitComposerDraft, on: onComposerDraft } = textChannel('brivok:composer-draft')
/** Takes back what `returnToComposer` gave, if the user has left it as it came. */
export const { emit: withdrawFromComposer, on: onComposerWithdraw } = textChannel('brivok:composer-withdraw')

/** A control of the conversation is about to go, and the keyboard's place with it. */
export const returnFocusToComposer = (conversationId: string) =>
  window.dispatchEvent(new Event(`brivok:composer-focus:${conversationId}`))
export const onComposerFocus = (conversationId: string, handler: () => void) =>
  listen(`brivok:composer-focus:${conversationId}`, handler)

/** Runs `drain` now, for what waited, and again with each event. */
function drainOn(name: string, drain: () => void) {
  const stop = listen(name, drain)
  drain()
  return stop
}

const FILES_EVENT = 'brivok:composer-files'
const pendingComposerFiles: File[] = []

/** For the new chat's composer; the files wait until it is on screen. */
export function queueComposerFiles(files: File[]) {
  pendingComposerFiles.push(...files)
  window.dispatchEvent(new Event(FILES_EVENT))
}

export function onComposerFiles(handler: (files: File[]) => void) {
  return drainOn(FILES_EVENT, () => {
    if (pendingComposerFiles.length) handler(pendingComposerFiles.splice(0))
  })
}

const CHOOSE_EVENT = 'brivok:composer-choose'

/** Opens the file chooser of the new chat's composer, for which the browser wants a click of the user's. */
export const chooseComposerFiles = () => window.dispatchEvent(new Event(CHOOSE_EVENT))
export const onChooseComposerFiles = (handler: () => void) => listen(CHOOSE_EVENT, handler)

const NOTICE_EVENT = 'brivok:composer-notice'
const pendingNotices: string[] = []

/** For the new chat's composer: why files that were meant for it did not come. Waits as they would have. */
export function queueComposerNotice(text: string) {
  pendingNotices.push(text)
  window.dispatchEvent(new Event(NOTICE_EVENT))
}

export function onComposerNotice(handler: (text: string) => void) {
  return drainOn(NOTICE_EVENT, () => {
    for (const text of pendingNotices.splice(0)) handler(text)
  })
}

/** The section or screen from which a request was handed to the chat. */
export type MessageOrigin = Pick<ChatSendOptions, 'seccion' | 'contexto'>
export type ReturnedMessage = {
  text: string
  files?: Attachment[]
  /** Undefined for all companies. Left out, it is the one picked in the composer. */
  sociedad?: string
  origin?: MessageOrigin
  /** Why it was refused; empty when nobody has sent it. */
  reason: string
}

const RETURN_EVENT = 'brivok:composer-return'
const returned = new Map<string, ReturnedMessage>()

const composerTexts = new Map<string, () => string>()

/** For a composer on screen: its stored draft may be another tab's by now, and what came back must not bring that along. */
export function registerComposerText(draftId: string | undefined, read: () => string) {
  composerTexts.set(draftId ?? NEW_CHAT, read)
  return () => void composerTexts.delete(draftId ?? NEW_CHAT)
}

/**
 * For a text that somebody else wrote: never beside the user's own, which could go out with it a moment later, and
 * without the keyboard.
 */
export function suggestToComposer(draftId: string, text: string) {
  if (composerTexts.get(draftId)?.()) return 'refused'
  emitComposerDraft(draftId, text)
  return 'placed'
}

/**
 * Gives a refused message back to a composer, which may not be on screen any more, or not yet. Its text goes into the
 * stored draft at once, above what was typed meanwhile, so that it outlasts a lost session.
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

/** The composer of `from` is about to give way to that of `to`: what is written in it until then goes along. */
export const replaceComposer = (from: string, to: string) => successors.set(from, to)

/** For a composer that leaves the screen: names the one that takes its place. Its stored draft may be another tab's by now. */
export function closeComposer(from: string, written: { text: string; files: Attachment[] }) {
  const to = successors.get(from)
  successors.delete(from)
  if (!to || !(written.text || written.files.length)) return to
  if (loadDraft(from) === written.text) saveDraft(from, '')
  announceTaken(from, written.text)
  const refused = returned.get(to)
  const text = [loadDraft(to), written.text].filter(Boolean).join('\n\n')
  saveDraft(to, text)
  // The next composer reads its stored draft. This arrives a moment later, and only for what that cannot hold.
  if (refused || written.files.length || loadDraft(to) !== text)
    returned.set(to, { reason: '', ...refused, text, files: [...(refused?.files ?? []), ...written.files] })
  return to
}

/** The handler's `text` is the composer's whole new text; its `files` join those that the composer holds. */
export function onComposerReturn(draftId: string | undefined, handler: (message: ReturnedMessage) => void) {
  const key = draftId ?? NEW_CHAT
  return drainOn(RETURN_EVENT, () => {
    const message = returned.get(key)
    returned.delete(key)
    if (message) handler(message)
  })
}

export function resetComposerBus() {
  pendingComposerFiles.length = 0
  pendingNotices.length = 0
  returned.clear()
  successors.clear()
}
