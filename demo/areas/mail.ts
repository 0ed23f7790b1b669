import type { Demo } from '../demo.ts'
import { accountRoutes } from './mail/accounts.ts'
import { draftRoutes } from './mail/drafts.ts'
import { invoiceRoutes } from './mail/invoices.ts'
import { personalInboxRoutes } from './mail/personalInbox.ts'
import { wordingRoutes } from './mail/wording.ts'

export default function mail(demo: Demo) {
  for (const install of [accountRoutes, draftRoutes, invoiceRoutes, wordingRoutes, personalInboxRoutes]) install(demo)
}
