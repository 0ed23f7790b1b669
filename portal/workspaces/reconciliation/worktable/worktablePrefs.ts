import { useEffect, useMemo, useState } from 'react'
import { localStore } from '#base/storage.ts'
import { asList, asRecord, clamp } from '#base/values.ts'
import {
  isWorktableColumn,
  WORKTABLE_COLUMNS,
  WORKTABLE_DEFAULT_WIDTHS,
  WORKTABLE_MIN_WIDTHS,
  WORKTABLE_VIEW_COLUMNS,
  type WorktableColumn,
} from './columns.ts'

export type WorktablePrefs = { columns: WorktableColumn[]; widths: Record<WorktableColumn, number>; font: number }

export const WIDTH = { min: 80, max: 800, step: 16 }

const storageKey = (key: string) => `brivok.bank-table.v3.${key}`
const isNumberBetween = (value: unknown, min: number, max: number): value is number =>
  typeof value === 'number' && value >= min && value <= max

/** Returns the default settings for a view. `key` ends with its name, as in `…:banco`. */
export function defaultWorktablePrefs(key: string): WorktablePrefs {
  const [, columns] = Object.entries(WORKTABLE_VIEW_COLUMNS).find(([view]) => view === key.split(':').at(-1)) ?? []
  return { columns: columns ?? WORKTABLE_VIEW_COLUMNS.banco, widths: { ...WORKTABLE_DEFAULT_WIDTHS }, font: 13 }
}

export function loadWorktablePrefs(key: string): WorktablePrefs {
  const prefs = defaultWorktablePrefs(key)
  const stored = asRecord(localStore.getJson(storageKey(key)))
  const columns = [...new Set(asList(stored.columns).filter(isWorktableColumn))]
  if (columns.length) prefs.columns = columns
  if (isNumberBetween(stored.font, 12, 18) && Number.isInteger(stored.font)) prefs.font = stored.font
  for (const column of WORKTABLE_COLUMNS) {
    const width = asRecord(stored.widths)[column]
    if (isNumberBetween(width, WIDTH.min, WIDTH.max)) prefs.widths[column] = width
  }
  return prefs
}

/**
 * Returns the widths of the table and its columns as CSS lengths. If the table does not fit, the columns that the user
 * has not resized shrink together, so that the amounts stay visible.
 */
export function computeFittingWidths({ columns, widths }: WorktablePrefs, checkboxWidth: number) {
  const minWidthOf = (column: WorktableColumn) =>
    widths[column] === WORKTABLE_DEFAULT_WIDTHS[column] ? WORKTABLE_MIN_WIDTHS[column] : widths[column]
  const sum = (widthOf: (column: WorktableColumn) => number) =>
    columns.reduce((total, column) => total + widthOf(column), checkboxWidth)
  const [minTotal, fullTotal] = [sum(minWidthOf), sum((column) => widths[column])]
  const fluidWidth = (from: number, to: number) =>
    from === to
      ? `${to}px`
      : `clamp(${from}px, ${from}px + (100cqw - ${minTotal}px) * ${(to - from) / (fullTotal - minTotal)}, ${to}px)`
  return {
    table: fluidWidth(minTotal, fullTotal),
    column: (column: WorktableColumn) => fluidWidth(minWidthOf(column), widths[column]),
  }
}

/**
 * Loads the column settings once and stores every change. If only a width changes, `columns` stays the same array, so
 * no row re-renders.
 */
export function useWorktablePrefs(key: string) {
  const [prefs, setPrefs] = useState(() => loadWorktablePrefs(key))
  useEffect(() => void localStore.setJson(storageKey(key), prefs), [key, prefs])
  const layout = useMemo(
    () => ({
      setColumns: (columns: WorktableColumn[]) => setPrefs((before) => ({ ...before, columns })),
      setWidth: (column: WorktableColumn, width: number) =>
        setPrefs((before) => ({
          ...before,
          widths: { ...before.widths, [column]: clamp(Math.round(width), WIDTH.min, WIDTH.max) },
        })),
      reset: () => setPrefs(defaultWorktablePrefs(key)),
    }),
    [key],
  )
  return { prefs, layout }
}

export type LayoutActions = ReturnType<typeof useWorktablePrefs>['layout']
