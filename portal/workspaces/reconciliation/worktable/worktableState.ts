import type { WorktableState } from '#core/api/bankAccountingRecords.ts'
import { WORKTABLE_COLUMNS, type WorktableColumn } from './columns.ts'

export const emptyWorktableState = (): WorktableState => ({ buscar: '', filtros: {}, orden: null })

export const chosenFilterValues = (state: WorktableState, column: WorktableColumn) => state.valores?.[column] ?? []

export const setColumnFilterText = (state: WorktableState, column: WorktableColumn, text: string) => ({
  ...state,
  filtros: { ...state.filtros, [column]: text },
})

export const setColumnFilterValues = (state: WorktableState, column: WorktableColumn, values: string[]) => ({
  ...state,
  valores: { ...state.valores, [column]: values },
})

/** Changes the sort of a column from none to descending, then ascending, then none again. */
export function cycleColumnSort(state: WorktableState, campo: WorktableColumn): WorktableState {
  if (state.orden?.campo !== campo) return { ...state, orden: { campo, direccion: 'desc' } }
  return { ...state, orden: state.orden.direccion === 'desc' ? { campo, direccion: 'asc' } : null }
}

export const isColumnFiltered = (state: WorktableState, column: WorktableColumn) =>
  Boolean(state.filtros[column] || chosenFilterValues(state, column).length)

/** Returns the number of active filters, including those of hidden columns, which also filter the rows. */
export const countWorktableFilters = (state: WorktableState) =>
  WORKTABLE_COLUMNS.filter((column) => state.filtros[column]?.trim() || chosenFilterValues(state, column).length).length

/** The values that the server uses for the two sides in the `origen` filter, regardless of the language. */
export const SIDE_FILTERS = { banco: 'Banco', contabilidad: 'Contable' }
