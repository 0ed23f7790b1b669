import type { Demo } from '../demo.ts'
import { addMailAccountRoutes } from './mail/accounts.ts'
import { addMailDraftRoutes } from './mail/drafts.ts'
import { addInvoiceAttachmentRoutes } from './mail/invoices.ts'
import { addPersonalInboxRoutes } from './mail/personalInbox.ts'
import { addMailTemplateRoutes } from './mail/templates.ts'

export default function addMailRoutes(demo: Demo) {
  for (const addRoutes of [
    addMailAccountRoutes,
    addMailDraftRoutes,
    addInvoiceAttachmentRoutes,
    addMailTemplateRoutes,
    addPersonalInboxRoutes,
  ])
    addRoutes(demo)
}
