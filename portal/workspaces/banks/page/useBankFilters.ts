import { useState } from 'react'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { useDebouncedSearch } from '../../shared/analytics/data/useControls.ts'
import type { BankFilters } from './bankFilters.ts'

const SEARCH_PAUSE_MS = 400

/** Keeps the filters of the page. `onChange` is called for every change except `showAccount`. */
export function useBankFilters(section: SectionFilters = {}, onChange: () => void) {
  const [chosen, setChosen] = useState<BankFilters>({})
  const [typed, setTyped] = useState('')
  const values: BankFilters = { ...chosen, buscar: useDebouncedSearch(typed, SEARCH_PAUSE_MS) }

  const sectionKey = [section.periodo, section.desde, section.hasta, section.plataforma, section.sociedad].join()
  const [lastSectionKey, setLastSectionKey] = useState(sectionKey)
  if (lastSectionKey !== sectionKey) {
    setLastSectionKey(sectionKey)
    if (section.plataforma) setChosen({ ...chosen, banco: undefined, cuenta: undefined })
  }

  const merge = (changes: BankFilters) => setChosen((before) => ({ ...before, ...changes }))

  /** Shows all movements of an account. An earlier search would hide some of them, so it is cleared. */
  function showAccount(account: BankFilters) {
    merge(account)
    setTyped('')
  }

  function change(changes: BankFilters) {
    merge(changes)
    onChange()
  }

  function search(text: string) {
    setTyped(text)
    onChange()
  }

  function clear() {
    setChosen({})
    search('')
  }

  return { values, change, showAccount, clear, typed, search }
}
