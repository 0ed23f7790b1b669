import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import { filterOptions, NO_OPTION, openingOption, optionForKey, type SelectOption } from './selectOptions.ts'

const OPENING_KEYS = ['ArrowDown', 'ArrowUp', 'Enter', ' ']

/** Whether a select's list is open, what it lists, and how keys move through it. */
export function useSelectList(options: SelectOption[], value: string, onChosen: (value: string) => void) {
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const [active, setActive] = useState(NO_OPTION)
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

  function onKeyDown(event: KeyboardEvent) {
    const next = isOpen ? optionForKey(event.key, listed, active) : undefined
    if (next !== undefined) setActive(next)
    else if (isOpen && event.key === 'Enter') choose(listed[active])
    else if (!isOpen && OPENING_KEYS.includes(event.key)) open()
    else {
      // From the search box, at the top of the page, Tab goes on from where the field stands in its form.
      if (event.key === 'Tab') trigger.current?.focus()
      return
    }
    event.preventDefault()
  }

  return { trigger, isOpen, search, listed, active, setActive, open, close, choose, searchFor, onKeyDown }
}
