import { useEffect, useEffectEvent, useState } from 'react'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { BankFilters } from './bankFilters.ts'

const SEARCH_PAUSE_MS = 400

export function useBankFilters(section: SectionFilters = {}, onChange: () => void) {
  const [own, setOwn] = useState<BankFilters>({})
  const [typed, setTyped] = useState('')

  const sectionView = [section.periodo, section.desde, section.hasta, section.plataforma, section.sociedad].join()
  const [knownView, setKnownView] = useState(sectionView)
  if (knownView !== sectionView) {
    setKnownView(sectionView)
    if (section.plataforma) setOwn({ ...own, banco: undefined, cuenta: undefined })
  }

  const merge = (changes: BankFilters) => setOwn((before) => ({ ...before, ...changes }))
  function change(changes: BankFilters) {
    merge(changes)
    onChange()
  }

  const applySearch = useEffectEvent((buscar: string) => buscar !== (own.buscar ?? '') && change({ buscar }))
  useEffect(() => {
    const pause = setTimeout(() => applySearch(typed.trim()), SEARCH_PAUSE_MS)
    return () => clearTimeout(pause)
  }, [typed])

  function clear() {
    setOwn({})
    setTyped('')
    onChange()
  }

  return { own, change, merge, clear, typed, setTyped }
}
