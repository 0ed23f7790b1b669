import type { Paging } from '#kit/lists/useAccumulatedPages.ts'

type Page<Row> = { filas: Row[]; total_filas: number } & ({ total_paginas: number } | { limite: number })

/** The `paging` of a dataset with `filas`. One that does not count its pages says how many rows they hold. */
export const createPaging = <Row>(keyOf: (row: Row) => string): Paging<Page<Row>, Row> => ({
  keyOf,
  read: (page) => ({
    rows: page.filas,
    total: page.total_filas,
    pages: 'total_paginas' in page ? page.total_paginas : Math.ceil(page.total_filas / page.limite),
  }),
})

/** A platform's ids are unique only among its own records. */
export const platformRowKey = ({ platform, ext_id }: { platform: string; ext_id: string }) => `${platform}::${ext_id}`
