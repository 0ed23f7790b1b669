import type { QueryClient } from '@tanstack/react-query'
import { createStore } from '#base/store.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { errorMessage, isOutage } from '#core/api/errors.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { aliasesQuery } from '#core/platforms/aliasesQuery.ts'

const TICK_MS = 1500

export type Column = 'nombre' | 'grupo'
type Names = Record<Column, string>
type Save =
  { state: 'saving'; names: Names; ended: Promise<void> } | { state: 'saved' } | { state: 'failed'; reason: string }

/** A box without a typed text shows the stored one. */
type Row = { typed: Partial<Names>; save?: Save }

export const keyOf = ({ tipo, valor }: StoreAlias) => `${tipo} ${valor}`
const storedNames = ({ nombre, grupo }: StoreAlias): Names => ({ nombre: nombre ?? '', grupo: grupo ?? '' })

/** What is typed into the pane's rows, and their saves. */
export function createNaming(cache: QueryClient) {
  const rows = createStore<Record<string, Row>>({})
  const rowOf = (alias: StoreAlias) => rows.get()[keyOf(alias)] ?? { typed: {} }
  const change = (alias: StoreAlias, fields: Partial<Row>) =>
    rows.set({ ...rows.get(), [keyOf(alias)]: { ...rowOf(alias), ...fields } })

  async function store(alias: StoreAlias, { nombre, grupo }: Names) {
    const named = { nombre, grupo: grupo || null }
    await apiClient.setAlias({ tipo: alias.tipo, valor: alias.valor, ...named })
    // A reading that began before the save would bring the old name back.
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

  /** After an answer that broke: the server may have done the work before. */
  async function isStored(alias: StoreAlias, { nombre, grupo }: Names) {
    // Not through the cache, where the save of another row would cut the reading short.
    const all = await apiClient.aliases().catch(() => ({}))
    const stored = Object.values<StoreAlias[]>(all)
      .flat()
      .filter((one) => keyOf(one) === keyOf(alias))
    return stored.map(storedNames).some((now) => now.nombre === nombre && now.grupo === grupo)
  }

  async function attempt(alias: StoreAlias, names: Names): Promise<Save> {
    try {
      await store(alias, names)
    } catch (error) {
      if (!isOutage(error) || !(await isStored(alias, names))) return { state: 'failed', reason: errorMessage(error) }
    }
    return { state: 'saved' }
  }

  async function send(alias: StoreAlias, names: Names, after?: Promise<void>) {
    // Two saves of a row must not overtake each other.
    await after
    const outcome = await attempt(alias, names)
    const { save } = rowOf(alias)
    if (save?.state !== 'saving' || save.names !== names) return
    change(alias, { save: outcome })
    void refreshKeys(cache, ['aliases', 'facets', 'widget', 'board'])
    if (outcome.state === 'saved') setTimeout(() => settle(alias, names, outcome), TICK_MS)
  }

  /** The tick goes, and the boxes that were not typed in again follow the stored texts once more. */
  function settle(alias: StoreAlias, names: Names, tick: Save) {
    const { typed, save } = rowOf(alias)
    if (save !== tick) return
    const newer = Object.entries(typed).filter(([column, text]) => text !== names[column as Column])
    change(alias, { typed: Object.fromEntries(newer), save: undefined })
  }

  return {
    rows,
    type: (alias: StoreAlias, column: Column, text: string) =>
      change(alias, { typed: { ...rowOf(alias).typed, [column]: text } }),

    save(alias: StoreAlias) {
      const { typed, save } = rowOf(alias)
      const running = save?.state === 'saving' ? save : undefined
      const known = running?.names ?? storedNames(alias)
      const names = { ...known, ...typed }
      if (names.nombre !== known.nombre || names.grupo !== known.grupo)
        change(alias, { save: { state: 'saving', names, ended: send(alias, names, running?.ended) } })
      else if (!running && save?.state !== 'saved') change(alias, { typed: {}, save: undefined })
    },
  }
}

export type Naming = ReturnType<typeof createNaming>
