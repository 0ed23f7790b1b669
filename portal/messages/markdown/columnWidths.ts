/*
 * Keeps the column widths of a table in local storage, under a key hashed from the page path and
 * the header texts, so tables with the same headers on one page share an entry.
 */
import { useState } from 'react'
import { localStore } from '#base/storage.ts'
import { asList } from '#base/values.ts'

export const MIN_COLUMN_WIDTH = 60

export function tableWidthKey(pagePath: string, headers: string[]): string {
  const text = [pagePath, ...headers.map((header) => header.replace(/\s+/g, ' ').trim())].join('|')
  let hash = 0
  // `| 0` keeps the hash a 32-bit integer, which can be negative.
  for (let index = 0; index < text.length; index += 1) hash = (Math.imul(31, hash) + text.charCodeAt(index)) | 0
  return `brivok.tabla.${hash}`
}

/** The column widths that the user has set for tables with these headers on this page. 0 means the natural width. */
export function useColumnWidths(headers: string[]) {
  const key = tableWidthKey(location.pathname, headers)
  const [widths, setWidths] = useState(() =>
    asList(localStore.getJson(key)).filter((width) => typeof width === 'number'),
  )

  function setWidth(column: number, pixels: number) {
    // Columns without a width get 0: with no widths yet, setting column 2 to 80.4 stores [0, 0,
    // 80].
    const next = Array.from({ length: Math.max(widths.length, column + 1) }, (_, index) => widths[index] ?? 0)
    next[column] = Math.max(MIN_COLUMN_WIDTH, Math.round(pixels))
    setWidths(next)
    localStore.setJson(key, next)
  }

  return [widths, setWidth] as const
}
