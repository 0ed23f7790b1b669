import type { Demo } from '../demo.ts'
import { installAccounts } from './mail/accounts.ts'
import { installDrafts } from './mail/drafts.ts'
import { installInvoiceAttachments } from './mail/invoices.ts'
import { installPersonalInbox } from './mail/personalInbox.ts'
import { installTemplates } from './mail/templates.ts'

export default function mail(demo: Demo) {
  for (const install of [
    installAccounts,
    installDrafts,
    installInvoiceAttachments,
    installTemplates,
    installPersonalInbox,
  ])
    install(demo)
}
