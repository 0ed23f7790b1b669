import { joinWithDots } from '#base/text.ts'
import { asList, asNumber, asRecord } from '#base/values.ts'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { CardRow } from '../cards/parts/CardRows.tsx'
import { lookUp, trimmedText } from '../cards/parts/cardValues.ts'
import { type CardTextKey, createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { type ListViewProps, ResultViewFrame } from './ResultViewFrame.tsx'

const INVOICE_STATE_LABELS: Record<string, CardTextKey> = {
  draft: 'card.draft',
  queued: 'card.queued',
  processing: 'card.processing',
  issued: 'card.issued',
  rejected: 'card.rejected',
  review: 'card.review',
  cancelled: 'card.cancelled',
}

/** The codes for credit notes at ARCA, the tax agency. */
const CREDIT_NOTE_TYPES = new Set<unknown>([3, 8, 13, 53, 203, 208, 213])

export function InvoiceListView({ data, l }: ListViewProps) {
  const t = createCardTranslator(l)
  const { items } = asRecord(data)
  const total = asNumber(asRecord(data).total)
  const n = asList(items).length
  return (
    <ResultViewFrame
      icon={DocumentTextIcon}
      title={t('card.invoices')}
      description={total !== undefined && t.count('card.found', total)}
      list={items}
      emptyText={t('card.no_invoices')}
      footer={total !== undefined && total > n && t('card.page', { n, total: t.number(total) })}
    >
      {(invoice, key) => {
        const due = t.day(invoice.paymentDue)
        return (
          <CardRow
            key={key}
            title={trimmedText(asRecord(invoice.customer).name) || t('card.no_customer')}
            facts={joinWithDots(
              CREDIT_NOTE_TYPES.has(invoice.type) && t('card.credit_note'),
              t.day(invoice.date),
              t(lookUp(INVOICE_STATE_LABELS, invoice.state) ?? 'card.no_state'),
              asRecord(invoice.issuerSnapshot).mode === 'homologation' && t('card.test'),
              due && t('card.due', { day: due }),
            )}
            figure={formatCents(asNumber(asRecord(invoice.totals).totalCents), trimmedText(invoice.currency) || 'ARS')}
          />
        )
      }}
    </ResultViewFrame>
  )
}
