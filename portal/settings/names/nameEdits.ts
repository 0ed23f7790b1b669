import type { QueryClient } from '@tanstack/react-query'
import { createStore } from '#base/store.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { mergeWithNewest } from '#core/api/concurrentChanges.ts'
import { errorMessage } from '#core/api/errors.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import { runUserAction } from '#core/api/write.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { aliasesQuery } from '#core/platforms/aliasesQuery.ts'

const SAVED_MARK_MS = 1500
const MAX_WAIT_MS = 5000

export type EditableColumn = 'nombre' | 'grupo'
type Names = Record<EditableColumn, string>
type SaveProgress =
  { state: 'saving'; names: Names; ended: Promise<void> } | { state: 'saved' } | { state: 'failed'; reason: string }

/** The state of a row. `typed` has only the texts that the user changed. The other inputs show the stored texts. */
type Row = { typed: Partial<Names>; save?: SaveProgress }

export const hasUnsavedRows = (rows: Record<string, Row>) =>
  Object.values(rows).some(({ save }) => save?.state === 'failed' || save?.state === 'saving')

export const aliasKey = ({ tipo, valor }: StoreAlias) => `${tipo} ${valor}`
const getStoredNames = ({ nombre, grupo }: StoreAlias): Names => ({ nombre: nombre ?? '', grupo: grupo ?? '' })

/** Keeps the names and groups that the user has typed, and saves each row when the user leaves it. */
export function createNameEdits(cache: QueryClient) {
  const rows = createStore<Record<string, Row>>({})
  const getRow = (alias: StoreAlias) => rows.get()[aliasKey(alias)] ?? { typed: {} }
  const updateRow = (alias: StoreAlias, fields: Partial<Row>) =>
    rows.set({ ...rows.get(), [aliasKey(alias)]: { ...getRow(alias), ...fields } })

  /** Fetches the stored names. Bypasses the cache, since saving another row cancels the requests of the cache. */
  async function fetchStoredNames(alias: StoreAlias) {
    const all = Object.values<StoreAlias[]>(await apiClient.aliases()).flat()
    const stored = all.find((other) => aliasKey(other) === aliasKey(alias))
    return stored && getStoredNames(stored)
  }

  async function saveNames(alias: StoreAlias, known: Names, names: Names) {
    const { tipo, valor } = alias
    const sent = await mergeWithNewest(
      known,
      names,
      () => fetchStoredNames(alias),
      ({ nombre, grupo }) => ({ tipo, valor, nombre, grupo: grupo || null }),
    )
    await apiClient.setAlias(sent)
    const named = { nombre: sent.nombre, grupo: sent.grupo }
    // Cancel running requests: one that started before the save would restore the old name.
    await cache.cancelQueries(aliasesQuery)
    const replaceNames = (list: StoreAlias[]) =>
      list.map((other) => (aliasKey(other) === aliasKey(alias) ? { ...other, ...named } : other))
    cache.setQueryData(
      aliasesQuery.queryKey,
      (all) =>
        all && {
          comercios: replaceNames(all.comercios),
          cuentas: replaceNames(all.cuentas),
          terminales: replaceNames(all.terminales),
        },
    )
  }

  async function saveAfterPrevious(alias: StoreAlias, known: Names, names: Names, previousSave?: Promise<void>) {
    // Wait for the previous save of this row, so that the two cannot arrive in the wrong order.
    await previousSave
    const outcome: SaveProgress = await runUserAction(() => saveNames(alias, known, names)).then(
      () => ({ state: 'saved' }),
      (error) => ({ state: 'failed', reason: errorMessage(error) }),
    )
    const { save } = getRow(alias)
    if (save?.state !== 'saving' || save.names !== names) return
    updateRow(alias, { save: outcome })
    void refetchAfterWrite(cache, ['aliases', 'facets', 'widget', 'board'])
    if (outcome.state === 'saved') setTimeout(() => removeSavedMark(alias, names, outcome), SAVED_MARK_MS)
  }

  /** Removes the tick of a saved row, and forgets the typed texts that are now stored. */
  function removeSavedMark(alias: StoreAlias, names: Names, savedMark: SaveProgress) {
    const { typed, save } = getRow(alias)
    if (save !== savedMark) return
    const newer = Object.entries(typed).filter(([column, text]) => text !== names[column as EditableColumn])
    updateRow(alias, { typed: Object.fromEntries(newer), save: undefined })
  }

  return {
    rows,
    /** Waits until the running saves have finished or timed out. Resolves to true if a name is still unsaved. */
    async hasUnsavedNames() {
      const running = Object.values(rows.get()).flatMap(({ save }) => (save?.state === 'saving' ? save.ended : []))
      await Promise.race([Promise.all(running), new Promise((end) => setTimeout(end, MAX_WAIT_MS))])
      return hasUnsavedRows(rows.get())
    },
    setText: (alias: StoreAlias, column: EditableColumn, text: string) =>
      updateRow(alias, { typed: { ...getRow(alias).typed, [column]: text } }),

    saveRow(alias: StoreAlias) {
      const { typed, save } = getRow(alias)
      const running = save?.state === 'saving' ? save : undefined
      const known = running?.names ?? getStoredNames(alias)
      const names = { ...known, ...typed }
      if (names.nombre !== known.nombre || names.grupo !== known.grupo)
        updateRow(alias, {
          save: { state: 'saving', names, ended: saveAfterPrevious(alias, known, names, running?.ended) },
        })
      else if (!running && save?.state !== 'saved') updateRow(alias, { typed: {}, save: undefined })
    },
  }
}

export type NameEdits = ReturnType<typeof createNameEdits>
