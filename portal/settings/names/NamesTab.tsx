import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useStore } from '#base/store.ts'
import { createSearchMatcher } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import type { StoreAlias, StoreAliases } from '#core/api/knowledge.ts'
import { aliasesQuery } from '#core/platforms/aliasesQuery.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { storeTexts } from '#locale/texts/stores.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneRowsSkeleton } from '../parts/PaneRows.tsx'
import { NamesSection } from './NamesSection.tsx'
import { aliasKey, createNameEdits, hasUnsavedRows, type NameEdits } from './nameEdits.ts'

const LISTS = ['comercios', 'cuentas', 'terminales'] as const

function NameLists({ all, edits }: { all: StoreAliases; edits?: NameEdits }) {
  const t = useTexts(storeTexts)
  // Keep a row in the search results once the user has focused it. Its new name may not match the search, but the user
  // may still want to type its group.
  const [search, setSearch] = useState({ text: '', visited: [] as string[] })
  const matches = createSearchMatcher(search.text)
  const isListed = (alias: StoreAlias) =>
    search.visited.includes(aliasKey(alias)) || matches(alias.valor, alias.nombre, alias.grupo)
  const keepListed = (alias: StoreAlias) =>
    search.text.trim() && setSearch({ ...search, visited: [...search.visited, aliasKey(alias)] })
  const sections = LISTS.map((list) => ({ list, aliases: all[list].filter(isListed) })).filter(
    ({ aliases }) => aliases.length,
  )
  return (
    <>
      <SearchBox
        label={t('store.search')}
        value={search.text}
        onChange={(text) => setSearch({ text, visited: [] })}
        className="h-9 max-w-md rounded-control"
      />
      {sections.map((section) => (
        <NamesSection key={section.list} {...section} edits={edits} onFocusRow={keepListed} />
      ))}
      {!sections.length && <EmptyState>{t('store.no_match')}</EmptyState>}
    </>
  )
}

export function NamesTab() {
  const t = useTexts(storeTexts)
  const cache = useQueryClient()
  const mayEditNames = useCan()('editar_tablero')
  const aliases = useQuery(aliasesQuery)
  const [edits] = useState(() => createNameEdits(cache))
  useLeaveCheck({
    changed: useStore(edits.rows, hasUnsavedRows),
    hasUnsavedChanges: edits.hasUnsavedNames,
    title: t('store.unsaved_title'),
    message: t('store.unsaved_message'),
    confirm: t('store.discard'),
  })
  return (
    <div className="flex flex-col gap-4">
      <p className="text-compact text-muted">{t(mayEditNames ? 'store.intro' : 'store.read_only')}</p>
      <ScreenState
        query={aliases}
        loading={<PaneRowsSkeleton rows={5} label={t('store.loading')} />}
        empty={t('store.empty')}
        isEmpty={(all) => LISTS.every((list) => !all[list].length)}
      >
        {(all) => <NameLists all={all} edits={mayEditNames ? edits : undefined} />}
      </ScreenState>
    </div>
  )
}
