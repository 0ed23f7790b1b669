import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import {
  filterOptions,
  initialOptionIndex,
  NO_OPTION,
  optionIndexForKey,
  optionIndexForText,
  optionOfSearch,
  type SelectOption,
} from './selectOptions.ts'

const OPENING_KEYS = ['ArrowDown', 'ArrowUp', 'Enter', ' ']
/** After this pause, a letter starts a new search. On a closed list, every letter does. */
const TYPING_PAUSE_MS = 700

const isCharacter = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  /^\S$/u.test(key) && !ctrlKey && !metaKey && !altKey

type Options = { options: SelectOption[]; value: string; searchable: boolean; onChosen: (value: string) => void }

/** The state of a select: whether it is open, the options that match the search, and the keyboard navigation. */
export function useSelectList({ options, value, searchable, onChosen }: Options) {
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const [activeIndex, setActiveIndex] = useState(NO_OPTION)
  const typed = useRef({ text: '', time: 0 })
  const matches = useMemo(() => filterOptions(options, search), [options, search])

  function open() {
    setActiveIndex(initialOptionIndex(options, value))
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

  /** Searches and highlights the option with exactly this code, or else the first match. */
  function searchFor(text: string) {
    const found = filterOptions(options, text)
    const meant = optionOfSearch(text, found)
    setSearch(text)
    setActiveIndex(meant ? found.indexOf(meant) : 0)
  }

  /** Handles letters typed on the select itself. A search box takes the focus after the first letter. */
  function findByTyping({ key, timeStamp }: KeyboardEvent) {
    const { text, time } = typed.current
    typed.current = { text: isOpen && timeStamp - time < TYPING_PAUSE_MS ? text + key : key, time: timeStamp }
    if (!isOpen) open()
    if (searchable) searchFor(search + key)
    else
      setActiveIndex(
        optionIndexForText(typed.current.text, options, isOpen ? activeIndex : initialOptionIndex(options, value)),
      )
  }

  function onKeyDown(event: KeyboardEvent) {
    const next = isOpen ? optionIndexForKey(event.key, matches, activeIndex) : undefined
    if (next !== undefined) setActiveIndex(next)
    else if (isOpen && event.key === 'Enter') {
      choose(matches[activeIndex])
      // If nothing matches, select the text, so that the next scan replaces it.
      if (!matches.length && event.currentTarget instanceof HTMLInputElement) event.currentTarget.select()
    } else if (!isOpen && OPENING_KEYS.includes(event.key)) open()
    else if (event.currentTarget === trigger.current && isCharacter(event)) findByTyping(event)
    else {
      if (event.key === 'Tab') {
        // Otherwise the form would be saved with the previous option. After an arrow key, another option than the typed
        // one is highlighted, so choose neither.
        const meant = optionOfSearch(search, matches)
        if (meant === matches[activeIndex]) choose(meant)
        // The search box is in a portal. Focus the select first, so that Tab continues from its place in the form.
        trigger.current?.focus()
      }
      return
    }
    event.preventDefault()
  }

  return {
    trigger,
    isOpen,
    search,
    matches,
    activeIndex,
    setActiveIndex,
    open,
    close,
    choose,
    searchFor,
    onKeyDown,
  }
}
