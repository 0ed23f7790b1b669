import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import {
  filterOptions,
  findInitialOptionIndex,
  findOptionIndexAfterKey,
  findOptionIndexByPrefix,
  findUnambiguousOption,
  NO_OPTION,
  type SelectOption,
} from './selectOptions.ts'

const OPENING_KEYS = ['ArrowDown', 'ArrowUp', 'Enter', ' ']
/** After this pause, a typed letter starts a new search. While the list is closed, every letter starts a new search. */
const TYPING_PAUSE_MS = 700

const isCharacterKey = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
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
    setActiveIndex(findInitialOptionIndex(options, value))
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

  /**
   * Filters the options, and highlights the option that the text identifies. If there is none, highlights the first
   * match.
   */
  function searchFor(text: string) {
    const found = filterOptions(options, text)
    const meant = findUnambiguousOption(text, found)
    setSearch(text)
    setActiveIndex(meant ? found.indexOf(meant) : 0)
  }

  /**
   * Handles the letters that the user types while the select itself has the focus. If there is a search box, it gets
   * the focus after the first letter.
   */
  function findByTyping({ key, timeStamp }: KeyboardEvent) {
    const { text, time } = typed.current
    typed.current = { text: isOpen && timeStamp - time < TYPING_PAUSE_MS ? text + key : key, time: timeStamp }
    if (!isOpen) open()
    if (searchable) searchFor(search + key)
    else
      setActiveIndex(
        findOptionIndexByPrefix(
          typed.current.text,
          options,
          isOpen ? activeIndex : findInitialOptionIndex(options, value),
        ),
      )
  }

  function onKeyDown(event: KeyboardEvent) {
    const next = isOpen ? findOptionIndexAfterKey(event.key, matches, activeIndex) : undefined
    if (next !== undefined) setActiveIndex(next)
    else if (isOpen && event.key === 'Enter') {
      choose(matches[activeIndex])
      // If nothing matches, select the text in the search box, so that the next scanned barcode replaces it.
      if (!matches.length && event.currentTarget instanceof HTMLInputElement) event.currentTarget.select()
    } else if (!isOpen && OPENING_KEYS.includes(event.key)) open()
    else if (event.currentTarget === trigger.current && isCharacterKey(event)) findByTyping(event)
    else {
      if (event.key === 'Tab') {
        // Choose the option that the typed text identifies. Otherwise the form would be saved with the previous option.
        // But if the user has highlighted another option with the arrow keys, keep the previous option.
        const meant = findUnambiguousOption(search, matches)
        if (meant === matches[activeIndex]) choose(meant)
        // The search box is rendered at the end of the page. Focus the select first, so that Tab moves to the next
        // field of the form.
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
