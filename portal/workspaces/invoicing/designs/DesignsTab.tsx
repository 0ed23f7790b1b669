import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import type { PageActionProps } from '../parts/useCardAction.ts'
import { InvoiceDesignEditor } from './InvoiceDesignEditor.tsx'
import { PreparedInvoiceFormats } from './PreparedInvoiceFormats.tsx'

export function DesignsTab(tab: PageActionProps & { setup: InvoicingSetup }) {
  return (
    <>
      <PreparedInvoiceFormats {...tab} />
      <InvoiceDesignEditor {...tab} />
    </>
  )
}
