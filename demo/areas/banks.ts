/*
 * Adds two bank routes to the demo's API: one answers with the report, the other stores the
 * matching movements as a file and answers with its download.
 */
import { asText } from '#base/values.ts'
import type { Demo } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { bankReport } from './banks/report.ts'
import { createBankScope } from './banks/statement.ts'
import { exportStatement } from './banks/statementFile.ts'

export default function addBankRoutes(demo: Demo) {
  demo.api.get('/banks', (c) => c.json(bankReport(createBankScope(demo, c.var.session, c.req.query()))))

  demo.api.post('/banks/export', async (c) => {
    const sent = Object.entries(await parseBody(c))
    const filters = Object.fromEntries(sent.map(([name, value]) => [name, asText(value)]))
    // Exporting needs both permissions: 'exportar' here and 'ver_conciliacion' inside
    // createBankScope.
    return c.json(exportStatement(createBankScope(demo, requirePermission(c.var.session, 'exportar'), filters)))
  })
}
