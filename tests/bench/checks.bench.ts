// Measures a list of 400 checks, on a processor four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { reportExpandableRowList } from './expandableRowList.ts'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', large: true, path: '/s/cheques' })
await reportExpandableRowList(portal, { rows: 400, searchLabel: 'Buscar cheques', word: 'camiones', aimMs: 50 })
