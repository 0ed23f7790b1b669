import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { isAutoFocusAllowed } from '#base/isAutoFocusAllowed.ts'
import { createStore, useStore } from '#base/store.ts'
import { isKeyboardInUse } from '#base/typing.ts'
import { prefersReducedMotion } from '#base/useMediaQuery.ts'
import { onComposerDraft, onComposerInsert, registerComposerTextGetter } from '#conversations/composerBus.ts'
import { loadDraft, NEW_CHAT, saveDraft } from '#core/drafts.ts'
import { onTextRemovedInOtherTab } from '#core/otherTabs.ts'
import { markUnsavedTextAsKept } from '#kit/topbar/sessionEnd.ts'

const SUPPORTS_FIELD_SIZING = CSS.supports('field-sizing', 'content')
const TYPED_PER_SECOND = 40

/** The unsent text and its text area. `onEdit` is called for every change except those made with `setText`. */
export function useDraftText(draftId: string | undefined, onEdit: () => void) {
  // A store re-renders synchronously. Otherwise the next key press would overwrite a message that has just been
  // returned.
  const [textStore] = useState(() => createStore(loadDraft(draftId)))
  const text = useStore(textStore)
  const area = useRef<HTMLTextAreaElement>(null)
  const isEdited = useRef(false)
  const nextCaret = useRef<number>(undefined)
  const replacement = useRef({ length: text.length, frame: 0 })

  function setText(next: string) {
    cancelAnimationFrame(replacement.current.frame)
    textStore.set(next)
    saveDraft(draftId, next)
  }

  function edit(next: string) {
    isEdited.current = true
    setText(next)
    onEdit()
  }

  const focus = () => requestAnimationFrame(() => area.current?.focus())

  /** Moves the focus to the text, unless another field has it or an on-screen keyboard would open. */
  function focusIfAllowed() {
    if (isKeyboardInUse() || !isAutoFocusAllowed()) return
    area.current?.focus()
    area.current?.setSelectionRange(text.length, text.length)
  }

  function editAndFocus(next: string, caret = next.length) {
    nextCaret.current = caret
    edit(next)
    focus()
  }

  const append = (addition: string) => editAndFocus(text ? `${text.trimEnd()} ${addition}` : addition)

  useLayoutEffect(() => {
    if (!area.current) return
    if (!SUPPORTS_FIELD_SIZING) {
      area.current.style.height = 'auto'
      area.current.style.height = `${area.current.scrollHeight}px`
    }
    // Set the caret before the next key press, which would otherwise be typed at the end of the text.
    if (nextCaret.current !== undefined) area.current.setSelectionRange(nextCaret.current, nextCaret.current)
    nextCaret.current = undefined
  }, [text])

  const insert = useEffectEvent(append)
  /** Shows a text as if it were being typed. As many characters as the previous text had are shown at once. */
  const animateTyping = useEffectEvent((whole: string) => {
    const known = prefersReducedMotion() ? whole.length : replacement.current.length
    const arrival = performance.now()
    cancelAnimationFrame(replacement.current.frame)
    replacement.current.length = whole.length
    function step() {
      const shown = known + Math.floor(((performance.now() - arrival) * TYPED_PER_SECOND) / 1000)
      textStore.set(whole.slice(0, shown))
      onEdit()
      if (shown < whole.length) replacement.current.frame = requestAnimationFrame(step)
    }
    step()
  })

  // Load the draft once more: if this composer replaces that of the new chat, the old composer stores its text only
  // while it unmounts.
  useLayoutEffect(() => textStore.set(loadDraft(draftId)), [draftId])

  // If another tab sends the draft that both tabs show, clear it here. A different text is kept and saved again, since
  // sending has cleared the stored draft.
  const clearIfSent = useEffectEvent((sent: string) => {
    if (!text) return
    // An unedited text may be an early version of the sent one, loaded while the other tab was still typing.
    if (text === sent || (!isEdited.current && sent.startsWith(text))) edit('')
    else saveDraft(draftId, text)
  })
  useEffect(() => onTextRemovedInOtherTab(draftId ?? NEW_CHAT, (sent) => clearIfSent(sent)), [draftId])

  useEffect(() => registerComposerTextGetter(draftId, textStore.get), [draftId])
  useEffect(() => onComposerInsert(draftId, (addition) => insert(addition)), [draftId])
  useEffect(() => onComposerDraft(draftId, (whole) => animateTyping(whole)), [draftId])
  useEffect(
    () => () => {
      cancelAnimationFrame(replacement.current.frame)
      if (textStore.get()) markUnsavedTextAsKept()
    },
    [textStore],
  )

  return { text, area, setText, edit, editAndFocus, focus, focusIfAllowed }
}

export type DraftText = ReturnType<typeof useDraftText>
