/*
 * A text field for renaming a conversation, which starts focused with its text selected. Enter and
 * leaving the field hand over the new name, and Escape discards it.
 */
import { type KeyboardEvent, useState } from 'react'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

type Props = {
  title: string
  /** Receives undefined as `name` if the title should stay as it is. */
  onDone(name: string | undefined, byKeyboard: boolean): void
}

export function TitleField({ title, onDone }: Props) {
  const t = useTexts(commonTexts)
  const [draft, setDraft] = useState(title)
  // With the title "Plan", both "  " and " Plan " give undefined, and " Plan B " gives "Plan B".
  const name = ['', title].includes(draft.trim()) ? undefined : draft.trim()

  function onKeyDown(event: KeyboardEvent) {
    // While an input method is composing, Enter and Escape belong to it and must not end the
    // renaming.
    if (event.nativeEvent.isComposing || !['Enter', 'Escape'].includes(event.key)) return
    event.preventDefault()
    onDone(event.key === 'Enter' ? name : undefined, true)
  }

  return (
    <input
      // biome-ignore lint/a11y/noAutofocus: the user has just asked to rename
      autoFocus
      data-keeps-escape=""
      aria-label={t('c.editar_titulo')}
      value={draft}
      onChange={(event) => setDraft(event.target.value)}
      onFocus={(event) => event.target.select()}
      onBlur={() => onDone(name, false)}
      onKeyDown={onKeyDown}
      className="field h-full px-2.25 text-compact"
    />
  )
}
