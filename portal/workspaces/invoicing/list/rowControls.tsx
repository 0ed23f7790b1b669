import type { Dispatch, ReactNode, SetStateAction } from 'react'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { buttonVariants, IconButton } from '#core/ui/Button.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { DownloadIcon, DuplicateIcon } from '#locale/brivokUiIcons.ts'
import type { InvoiceListRow } from './listRows.ts'

const COPIED_MS = 1800

export type SetSelection = Dispatch<SetStateAction<readonly string[]>>

/** The props that the table and the cards share. */
export type RowsProps = {
  rows: InvoiceListRow[]
  selection: ReadonlySet<string>
  /** Undefined if the user may not send invoices. There are no checkboxes then. */
  onSelection?: SetSelection
  onOpen: (row: InvoiceListRow) => void
}

/** Keeps a click on a control from opening the row too. */
const StopClickPropagation = (props: { className: string; children: ReactNode }) => (
  <div role="none" onClick={(click) => click.stopPropagation()} {...props} />
)

type RowCheckboxProps = { row: InvoiceListRow; ticked: boolean; onSelection: SetSelection }

export function RowCheckbox({ row: { key, customer, sendable }, ticked, onSelection }: RowCheckboxProps) {
  if (!sendable) return null
  return (
    <StopClickPropagation className="relative z-10 -m-2 w-8 print:hidden">
      <Checkbox
        aria-label={`Enviar comprobante de ${customer}`}
        checked={ticked}
        onChange={(on) => onSelection((ids) => (on ? [...ids, key] : ids.filter((id) => id !== key)))}
        className="*:p-2"
      />
    </StopClickPropagation>
  )
}

export type ActionPermissions = { canExport: boolean; onDuplicate?: (invoice: Invoice) => void }

const ACTION = 'size-7 text-muted [&_svg]:size-4'

export function RowActions({ row, canExport, onDuplicate }: ActionPermissions & { row: InvoiceListRow }) {
  const { invoice, customer, cae } = row
  return (
    <StopClickPropagation className="ml-auto flex w-fit items-center gap-0.5 opacity-0 transition-opacity group-focus-within:opacity-100 group-hover:opacity-100 has-[[role=alert]]:opacity-100 pointer-coarse:opacity-100 print:hidden">
      {canExport && invoice?.state === 'issued' && (
        <a
          href={invoicingApi.pdf(invoice.id)}
          target="_blank"
          rel="noreferrer"
          title="Descargar PDF"
          aria-label={`Descargar PDF de ${customer}`}
          className={buttonVariants({
            variant: 'ghost',
            size: 'icon',
            className: `${ACTION} not-disabled:hover:bg-hover hover:text-ink`,
          })}
        >
          <DownloadIcon />
        </a>
      )}
      {invoice && onDuplicate && (
        <IconButton
          title="Duplicar comprobante"
          label={`Duplicar comprobante de ${customer}`}
          onClick={() => onDuplicate(invoice)}
          className={ACTION}
        >
          <DuplicateIcon />
        </IconButton>
      )}
      {cae && (
        <CopyButton
          text={cae}
          label="Copiar CAE"
          title={`Copiar CAE ${cae}`}
          copiedLabel="CAE copiado"
          shownMs={COPIED_MS}
          className={ACTION}
        />
      )}
    </StopClickPropagation>
  )
}
