import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import {
  filterOptions,
  NO_OPTION,
  openingOption,
  optionForKey,
  optionForText,
  type SelectOption,
} from './selectOptions.ts'

const OPENING_KEYS = ['ArrowDown', 'ArrowUp', 'Enter', ' ']
/** After a pause a letter begins a new word, as it does on a closed list. */
const PAUSE_MS = 700

const isCharacter = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  /^\S$/u.test(key) && !ctrlKey && !metaKey && !altKey

type Choice = { options: SelectOption[]; value: string; searchable: boolean; onChosen: (value: string) => void }

/** Whether a select's list is open, what it lists, and how keys move through it. */
export function useSelectList({ options, value, searchable, onChosen }: Choice) {
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const [active, setActive] = useState(NO_OPTION)
  const typed = useRef({ text: '', at: 0 })
  const listed = useMemo(() => filterOptions(options, search), [options, search])

  function open() {
    setActive(openingOption(options, value))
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

  /** Typed on the field itself: the search box takes over from the second letter on. */
  function findTyped({ key, timeStamp }: KeyboardEvent) {
    const { text, at } = typed.current
    typed.current = { text: isOpen && timeStamp - at < PAUSE_MS ? text + key : key, at: timeStamp }
    if (!isOpen) open()
    if (searchable) searchFor(search + key)
    else setActive(optionForText(typed.current.text, options, isOpen ? active : openingOption(options, value)))
  }

  function onKeyDown(event: KeyboardEvent) {
    const next = isOpen ? optionForKey(event.key, listed, active) : undefined
    if (next !== undefined) setActive(next)
    else if (isOpen && event.key === 'Enter') {
      choose(listed[active])
      // What found nothing gives way to the next scan.
      if (!listed.length && event.currentTarget instanceof HTMLInputElement) event.currentTarget.select()
    } else if (!isOpen && OPENING_KEYS.includes(event.key)) open()
    else if (event.currentTarget === trigger.current && isCharacter(event)) findTyped(event)
    else {
      // From the search box, at the top of the page, Tab goes on from where the field stands in its form.
      if (event.key === 'Tab') trigger.current?.focus()
      return
    }
    event.preventDefault()
  }

  return { trigger, isOpen, search, listed, active, setActive, open, close, choose, searchFor, onKeyDown }
}
