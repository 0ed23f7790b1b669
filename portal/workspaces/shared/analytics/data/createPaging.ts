import type { Paging } from '#kit/lists/useAccumulatedPages.ts'

type Page<Row> = { filas: Row[]; total_filas: number } & ({ total_paginas: number } | { limite: number })

/**
 * Returns the `paging` option for a dataset whose rows are in `filas`. If the response does not contain the number of
 * pages, calculates it from the page size.
 */
export const createPaging = <Row>(keyOf: (row: Row) => string): Paging<Page<Row>, Row> => ({
  keyOf,
  parsePage: (page) => ({
    rows: page.filas,
    total: page.total_filas,
    pages: 'total_paginas' in page ? page.total_paginas : Math.ceil(page.total_filas / page.limite),
  }),
})

/** Returns a key that contains the platform, because two platforms may use the same id. */
export const platformRowKey = ({ platform, ext_id }: { platform: string; ext_id: string }) => `${platform}::${ext_id}`
