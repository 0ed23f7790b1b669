import type { ReactNode } from 'react'

export type GroupKey = string | number | boolean | null | undefined

export type DataTableGroup<Row> = {
  by(row: Row): GroupKey
  label?(key: GroupKey, rows: Row[]): ReactNode
  /** The cells of the group's own row. The keys are those of the columns. */
  subtotal?(rows: Row[]): Record<string, ReactNode>
  openAll?: boolean
}

export type GroupLine<Row> = { kind: 'group'; key: GroupKey; rows: Row[]; open: boolean }
export type TableLine<Row> = GroupLine<Row> | { kind: 'row'; row: Row; index: number }

const MAX_GROUPS_OPEN = 3

/**
 * Returns the lines of the table body from top to bottom. `toggled` contains the groups that the user has opened
 * although they are closed by default, or the reverse.
 */
export function buildTableLines<Row>(
  rows: readonly Row[],
  group: DataTableGroup<Row> | undefined,
  toggled: ReadonlySet<GroupKey>,
): TableLine<Row>[] {
  let shown = 0
  const rowLine = (row: Row): TableLine<Row> => ({ kind: 'row', row, index: shown++ })
  if (!group) return rows.map(rowLine)
  const groups = Map.groupBy(rows, (row) => group.by(row))
  const openByDefault = group.openAll || groups.size <= MAX_GROUPS_OPEN
  return [...groups].flatMap(([key, members]) => {
    const open = openByDefault !== toggled.has(key)
    return [{ kind: 'group' as const, key, rows: members, open }, ...(open ? members.map(rowLine) : [])]
  })
}
