import { useMemo, useState } from 'react'
import { localStore } from '#base/storage.ts'
import { asList } from '#base/values.ts'
import type { TableColumn } from '#core/api/widgetRecords.ts'

/**
 * Lets the user hide columns of a table. At least one stays visible. With a `storageId`, the choice is kept in the
 * browser's storage.
 */
export function useHiddenColumns(columns: TableColumn[], storageId?: string) {
  const key = storageId && `brivok.cols.${storageId}`
  const [hidden, setHidden] = useState(() => (key ? asList(localStore.getJson(key)) : []))
  const visible = useMemo(() => {
    const left = columns.filter(({ clave }) => !hidden.includes(clave))
    return left.length ? left : columns.slice(0, 1)
  }, [columns, hidden])

  function saveHidden(next: unknown[]) {
    setHidden(next)
    if (key && next.length) localStore.setJson(key, next)
    else if (key) localStore.remove(key)
  }
  function toggle(column: TableColumn) {
    if (!visible.includes(column))
      saveHidden(hidden.filter((clave) => clave !== column.clave && clave !== visible[0]?.clave))
    else if (visible.length > 1) saveHidden([...hidden, column.clave])
  }
  return { all: columns, visible, toggle, showAll: () => saveHidden([]) }
}
