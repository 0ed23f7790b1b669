import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import {
  filterOptions,
  initialOptionIndex,
  NO_OPTION,
  optionIndexForKey,
  optionIndexForText,
  type SelectOption,
} from './selectOptions.ts'

const OPENING_KEYS = ['ArrowDown', 'ArrowUp', 'Enter', ' ']
/** After this pause, a letter starts a new search. On a closed list, every letter does. */
const TYPING_PAUSE_MS = 700

const isCharacter = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  /^\S$/u.test(key) && !ctrlKey && !metaKey && !altKey

type Choice = { options: SelectOption[]; value: string; searchable: boolean; onChosen: (value: string) => void }

/** The state of a select: whether it is open, the options that match the search, and the keyboard navigation. */
export function useSelectList({ options, value, searchable, onChosen }: Choice) {
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const [active, setActive] = useState(NO_OPTION)
  const typed = useRef({ text: '', at: 0 })
  const listed = useMemo(() => filterOptions(options, search), [options, search])

  function open() {
    setActive(initialOptionIndex(options, value))
    setOpen(true)
  }

  function close(takeFocus: boolean) {
    setOpen(false)
    setSearch('')
    if (takeFocus) trigger.current?.focus()
  }

  function choose(option: SelectOption | undefined) {
    if (!option || option.disabled) return
    close(true)
    onChosen(option.value)
  }

  function searchFor(text: string) {
    setSearch(text)
    setActive(0)
  }

  /** Handles letters typed on the select itself. A search box takes the focus after the first letter. */
  function findByTyping({ key, timeStamp }: KeyboardEvent) {
    const { text, at } = typed.current
    typed.current = { text: isOpen && timeStamp - at < TYPING_PAUSE_MS ? text + key : key, at: timeStamp }
    if (!isOpen) open()
    if (searchable) searchFor(search + key)
    else
      setActive(optionIndexForText(typed.current.text, options, isOpen ? active : initialOptionIndex(options, value)))
  }

  function onKeyDown(event: KeyboardEvent) {
    const next = isOpen ? optionIndexForKey(event.key, listed, active) : undefined
    if (next !== undefined) setActive(next)
    else if (isOpen && event.key === 'Enter') {
      choose(listed[active])
      // If nothing matches, select the text, so that the next scan replaces it.
      if (!listed.length && event.currentTarget instanceof HTMLInputElement) event.currentTarget.select()
    } else if (!isOpen && OPENING_KEYS.includes(event.key)) open()
    else if (event.currentTarget === trigger.current && isCharacter(event)) findByTyping(event)
    else {
      // The search box is in a portal. Focus the select first, so that Tab continues from its place in the form.
      if (event.key === 'Tab') trigger.current?.focus()
      return
    }
    event.preventDefault()
  }

  return { trigger, isOpen, search, listed, active, setActive, open, close, choose, searchFor, onKeyDown }
}
