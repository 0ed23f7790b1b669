import type { QueryClient } from '@tanstack/react-query'
import { createStore } from '#base/store.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { mergeWithNewest } from '#core/api/concurrentChanges.ts'
import { errorMessage } from '#core/api/errors.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import { runUserAction } from '#core/api/write.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { aliasesQuery } from '#core/platforms/aliasesQuery.ts'

const TICK_MS = 1500
const MAX_WAIT_MS = 5000

export type Column = 'nombre' | 'grupo'
type Names = Record<Column, string>
type Save =
  { state: 'saving'; names: Names; ended: Promise<void> } | { state: 'saved' } | { state: 'failed'; reason: string }

/** `typed` has only changed texts. The other inputs show the stored ones. */
type Row = { typed: Partial<Names>; save?: Save }

export const hasUnsaved = (rows: Record<string, Row>) =>
  Object.values(rows).some(({ save }) => save?.state === 'failed' || save?.state === 'saving')

export const keyOf = ({ tipo, valor }: StoreAlias) => `${tipo} ${valor}`
const storedNames = ({ nombre, grupo }: StoreAlias): Names => ({ nombre: nombre ?? '', grupo: grupo ?? '' })

/** Holds the texts typed into the pane's rows, and saves them. */
export function createNaming(cache: QueryClient) {
  const rows = createStore<Record<string, Row>>({})
  const rowOf = (alias: StoreAlias) => rows.get()[keyOf(alias)] ?? { typed: {} }
  const change = (alias: StoreAlias, fields: Partial<Row>) =>
    rows.set({ ...rows.get(), [keyOf(alias)]: { ...rowOf(alias), ...fields } })

  /** Fetches the stored names without the cache, where the save of another row would cancel the request. */
  async function readNames(alias: StoreAlias) {
    const all = Object.values<StoreAlias[]>(await apiClient.aliases()).flat()
    const stored = all.find((one) => keyOf(one) === keyOf(alias))
    return stored && storedNames(stored)
  }

  async function saveNames(alias: StoreAlias, known: Names, names: Names) {
    const { tipo, valor } = alias
    const sent = await mergeWithNewest(
      known,
      names,
      () => readNames(alias),
      ({ nombre, grupo }) => ({ tipo, valor, nombre, grupo: grupo || null }),
    )
    await apiClient.setAlias(sent)
    const named = { nombre: sent.nombre, grupo: sent.grupo }
    // Cancel running requests: one that started before the save would restore the old name.
    await cache.cancelQueries(aliasesQuery)
    const renamed = (list: StoreAlias[]) =>
      list.map((one) => (keyOf(one) === keyOf(alias) ? { ...one, ...named } : one))
    cache.setQueryData(
      aliasesQuery.queryKey,
      (all) =>
        all && {
          comercios: renamed(all.comercios),
          cuentas: renamed(all.cuentas),
          terminales: renamed(all.terminales),
        },
    )
  }

  async function send(alias: StoreAlias, known: Names, names: Names, after?: Promise<void>) {
    // Wait for the previous save of this row, so that the two cannot arrive in the wrong order.
    await after
    const outcome: Save = await runUserAction(() => saveNames(alias, known, names)).then(
      () => ({ state: 'saved' }),
      (error) => ({ state: 'failed', reason: errorMessage(error) }),
    )
    const { save } = rowOf(alias)
    if (save?.state !== 'saving' || save.names !== names) return
    change(alias, { save: outcome })
    void refreshKeys(cache, ['aliases', 'facets', 'widget', 'board'])
    if (outcome.state === 'saved') setTimeout(() => removeSavedMark(alias, names, outcome), TICK_MS)
  }

  /** Removes the tick. Inputs that were not edited again show the stored texts from now on. */
  function removeSavedMark(alias: StoreAlias, names: Names, tick: Save) {
    const { typed, save } = rowOf(alias)
    if (save !== tick) return
    const newer = Object.entries(typed).filter(([column, text]) => text !== names[column as Column])
    change(alias, { typed: Object.fromEntries(newer), save: undefined })
  }

  return {
    rows,
    /** Resolves to whether a name is unsaved, after the running saves have finished or timed out. */
    async hasUnsavedNames() {
      const running = Object.values(rows.get()).flatMap(({ save }) => (save?.state === 'saving' ? save.ended : []))
      await Promise.race([Promise.all(running), new Promise((end) => setTimeout(end, MAX_WAIT_MS))])
      return hasUnsaved(rows.get())
    },
    type: (alias: StoreAlias, column: Column, text: string) =>
      change(alias, { typed: { ...rowOf(alias).typed, [column]: text } }),

    save(alias: StoreAlias) {
      const { typed, save } = rowOf(alias)
      const running = save?.state === 'saving' ? save : undefined
      const known = running?.names ?? storedNames(alias)
      const names = { ...known, ...typed }
      if (names.nombre !== known.nombre || names.grupo !== known.grupo)
        change(alias, { save: { state: 'saving', names, ended: send(alias, known, names, running?.ended) } })
      else if (!running && save?.state !== 'saved') change(alias, { typed: {}, save: undefined })
    },
  }
}

export type Naming = ReturnType<typeof createNaming>
