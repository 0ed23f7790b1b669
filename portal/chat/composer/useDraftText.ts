import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { mayTakeFocus } from '#base/mayTakeFocus.ts'
import { createStore, useStore } from '#base/store.ts'
import { isKeyboardInUse } from '#base/typing.ts'
import { prefersReducedMotion } from '#base/useMediaQuery.ts'
import { onComposerDraft, onComposerInsert, registerComposerText } from '#conversations/composerBus.ts'
import { loadDraft, NEW_CHAT, saveDraft } from '#core/drafts.ts'
import { onTakenInOtherTab } from '#core/otherTabs.ts'
import { markTextKept } from '#kit/topbar/sessionEnd.ts'

const SUPPORTS_FIELD_SIZING = CSS.supports('field-sizing', 'content')
const TYPED_PER_SECOND = 40

/** The unsent text and its text area. `onEdit` hears of every change that does not come through `store`. */
export function useDraftText(draftId: string | undefined, onEdit: () => void) {
  // A store, which is drawn at once: the next key would else write over a text that has just come back.
  const [textStore] = useState(() => createStore(loadDraft(draftId)))
  const text = useStore(textStore)
  const area = useRef<HTMLTextAreaElement>(null)
  const isEdited = useRef(false)
  const caretToPlace = useRef<number>(undefined)
  const replacement = useRef({ length: text.length, frame: 0 })

  function store(next: string) {
    cancelAnimationFrame(replacement.current.frame)
    textStore.set(next)
    saveDraft(draftId, next)
  }

  function edit(next: string) {
    isEdited.current = true
    store(next)
    onEdit()
  }

  const focus = () => requestAnimationFrame(() => area.current?.focus())

  /** Unasked: so never away from a field, and not where a keyboard would slide over the page. */
  function offerFocus() {
    if (isKeyboardInUse() || !mayTakeFocus()) return
    area.current?.focus()
    area.current?.setSelectionRange(text.length, text.length)
  }

  function editAndFocus(next: string, caret = next.length) {
    caretToPlace.current = caret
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
    // Before the next key can arrive, or it would land at the end of the text.
    if (caretToPlace.current !== undefined) area.current.setSelectionRange(caretToPlace.current, caretToPlace.current)
    caretToPlace.current = undefined
  }, [text])

  const insert = useEffectEvent(append)
  const typeIn = useEffectEvent((whole: string) => {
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

  // The new chat hands over what was typed in it at the moment in which this composer takes its place.
  useLayoutEffect(() => textStore.set(loadDraft(draftId)), [draftId])

  // Two tabs that show one draft must not both send it. Another text stays, and is stored again: the sending emptied that.
  const clearIfSent = useEffectEvent((sent: string) => {
    if (!text) return
    // What nobody has touched here may have been read while it was being typed there.
    if (text === sent || (!isEdited.current && sent.startsWith(text))) edit('')
    else saveDraft(draftId, text)
  })
  useEffect(() => onTakenInOtherTab(draftId ?? NEW_CHAT, (sent) => clearIfSent(sent)), [draftId])

  useEffect(() => registerComposerText(draftId, textStore.get), [draftId])
  useEffect(() => onComposerInsert(draftId, (addition) => insert(addition)), [draftId])
  useEffect(() => onComposerDraft(draftId, (whole) => typeIn(whole)), [draftId])
  useEffect(
    () => () => {
      cancelAnimationFrame(replacement.current.frame)
      if (textStore.get()) markTextKept()
    },
    [textStore],
  )

  return { text, area, store, edit, editAndFocus, focus, offerFocus }
}

export type DraftText = ReturnType<typeof useDraftText>
