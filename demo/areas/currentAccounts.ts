import type { Demo, DemoContext } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { accountStatement } from './currentAccounts/statement.ts'
import { currentAccountsWorkspace } from './currentAccounts/workspace.ts'

/** These routes only read. Collections are registered in invoicing, and payments in purchases. */
export default function addCurrentAccountRoutes(demo: Demo) {
  const scopeFor = (c: DemoContext) => scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query())
  demo.api.get('/current-accounts/workspace', (c) => c.json(currentAccountsWorkspace(scopeFor(c))))
  demo.api.get('/current-accounts/statement', (c) => c.json(accountStatement(scopeFor(c))))
}
