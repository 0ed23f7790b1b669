import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { AttachableInvoice } from '#core/api/outgoingMailRecords.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CloseIcon, PaperClipIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { ComposeState } from '../composer/composition.ts'
import { attachableInvoicesQuery } from '../queries.ts'

const formatInvoiceOption = ({ label, number, customerName, date, totalCents, currency }: AttachableInvoice) =>
  `${label} ${number} · ${customerName} (${joinWithDots(formatDate(date), formatCents(totalCents, currency, ''))})`

type Props = {
  composition: ComposeState
  onAttach: (invoice: AttachableInvoice) => void
  onDetach: (id: string) => void
}

/** Lets the user attach the PDF of an issued invoice, and lists the attached ones. */
export function InvoiceAttachments({
  composition: { extraAttachments, attaching, attachError },
  onAttach,
  onDetach,
}: Props) {
  const { data: invoices } = useQuery(attachableInvoicesQuery)
  const options = useMemo(
    () => invoices && renderOptions(invoices.map((invoice) => [invoice.id, formatInvoiceOption(invoice)])),
    [invoices],
  )

  function attachInvoiceById(id: string) {
    const invoice = invoices?.find((each) => each.id === id)
    if (invoice) onAttach(invoice)
  }

  return (
    <>
      <div className="flex flex-wrap items-center gap-2 empty:hidden">
        {Boolean(invoices?.length) && (
          <Select
            aria-label="Adjuntar comprobante PDF"
            placeholder={attaching ? 'Preparando PDF…' : 'Adjuntar comprobante emitido (PDF)…'}
            icon={<PaperClipIcon className="text-muted" />}
            disabled={Boolean(attaching)}
            value=""
            onChange={({ target }) => attachInvoiceById(target.value)}
            className="field h-8 max-w-90 rounded-compact text-compact"
          >
            {options}
          </Select>
        )}
        {extraAttachments.map(({ id, name }) => (
          <span
            key={id}
            className="flex h-8 min-w-0 items-center gap-1.5 rounded-compact bg-soft pr-1 pl-2.5 text-compact"
          >
            <PaperClipIcon className="size-3.5 text-muted" />
            <span className="truncate">{name}</span>
            <IconButton label={`Quitar ${name}`} onClick={() => onDetach(id)} className="size-6 [&_svg]:size-3.5">
              <CloseIcon />
            </IconButton>
          </span>
        ))}
      </div>
      <ActionLine error={attachError} />
    </>
  )
}
