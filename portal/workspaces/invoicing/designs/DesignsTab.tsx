import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import type { PageRunner } from '../parts/useCardRunner.ts'
import { InvoiceDesignEditor } from './InvoiceDesignEditor.tsx'
import { PreparedInvoiceFormats } from './PreparedInvoiceFormats.tsx'

export function DesignsTab(tab: PageRunner & { setup: InvoicingSetup }) {
  return (
    <>
      <PreparedInvoiceFormats {...tab} />
      <InvoiceDesignEditor {...tab} />
    </>
  )
}
