// Measures a list of 600 card sales, on a processor four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { reportExpandableRowList } from './expandableRowList.ts'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/ventas' })
await reportExpandableRowList(portal, {
  tab: 'Tarjetas',
  rows: 600,
  searchLabel: 'Buscar en ventas',
  word: 'quilmes',
  aimMs: 100,
})
