/*
 * Lets the user rewrite a message in place. The text is not kept here: each change goes out
 * through `setMessageEdit`, and the new text has to come back in the `edit` prop. Sending and
 * cancelling are left to the parent, by button or by key.
 */
import type { KeyboardEvent } from 'react'
import { doesEnterInsertNewLine } from '#base/typing.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { sendingTexts } from '#locale/texts/sending.ts'
import { useTexts } from '#locale/translate.ts'
import { stopAutoScroll } from '../scrollEvents.ts'
import { type MessageEdit, setMessageEdit } from './messageEdits.ts'

type Props = {
  edit: MessageEdit
  /** Whether the conversation has continued since the editor was opened. */
  outdated: boolean
  onSend: () => void
  onCancel: () => void
}

/**
 * Used as a ref callback, so React passes null on unmount. Keep it outside the component: a new
 * function on each render would run again and move the caret to the end while typing.
 */
function focusTextEnd(box: HTMLTextAreaElement | null) {
  // Turn off auto-scroll. Otherwise the screen would scroll to the end of a long answer, away from the editor.
  stopAutoScroll(box)
  box?.focus()
  // Equal start and end select nothing and only place the caret, for example at 4 and 4 in "Hola".
  box?.setSelectionRange(box.value.length, box.value.length)
}

export function MessageEditor({ edit, outdated, onSend, onCancel }: Props) {
  const t = useTexts(commonTexts, sendingTexts)

  function onKeyDown(event: KeyboardEvent) {
    // While an input method is composing, Enter and Escape belong to it.
    if (event.nativeEvent.isComposing) return
    const sends = event.key === 'Enter' && !event.shiftKey && !doesEnterInsertNewLine()
    // An Enter that inserts a new line also leaves here, so the browser handles it as usual.
    if (!sends && event.key !== 'Escape') return
    event.preventDefault()
    // Keeps a handled Enter or Escape from also triggering key handlers further up.
    event.stopPropagation()
    if (sends) onSend()
    else onCancel()
  }

  // A rejection replaces the hint that the conversation went on, so only one message shows at a
  // time.
  return (
    <div className="mb-5 flex w-full flex-col gap-2 rounded-[20px] bg-soft p-2.5 ring-accent/40 has-[textarea:focus]:ring-1">
      <textarea
        ref={focusTextEnd}
        aria-label={t('c.editar')}
        value={edit.text}
        rows={Math.min(10, edit.text.split('\n').length + 1)}
        onChange={({ target }) => setMessageEdit({ ...edit, text: target.value })}
        onKeyDown={onKeyDown}
        className="field-sizing-content max-h-60 min-h-12 scroll-mb-14 resize-none px-2 text-reading leading-6 outline-none"
      />
      <ActionLine error={edit.rejection ?? (outdated && t('send.went_on'))} />
      <div className="flex justify-end gap-2">
        <ActionButton type="button" variant="ghost" onClick={onCancel}>
          {t('c.cancelar')}
        </ActionButton>
        <ActionButton type="button" variant="dark" disabled={!edit.text.trim()} onClick={onSend}>
          {t('c.enviar')}
        </ActionButton>
      </div>
    </div>
  )
}
