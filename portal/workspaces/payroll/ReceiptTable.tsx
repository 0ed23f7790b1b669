import { buttonVariants } from '#core/ui/Button.tsx'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { payrollApi } from './payrollApi.ts'
import type { PayrollReceipt, PayrollRun } from './records.ts'

const employeeLabel = ({ legajo, empleadoNombre }: PayrollReceipt) => `${legajo} — ${empleadoNombre}`

export function ReceiptTable({ run }: { run: PayrollRun }) {
  const money = (cents: Cents) => centsToMoney(cents, run.moneda)
  const renderNetAmount = ({ netoCentavos }: PayrollReceipt) => (
    <span className="font-semibold text-ok">{money(netoCentavos)}</span>
  )
  const renderReceiptLink = ({ id, empleadoNombre }: PayrollReceipt) => (
    <a
      href={payrollApi.reciboUrl(run.id, id)}
      target="_blank"
      rel="noreferrer"
      aria-label={`Recibo de ${empleadoNombre}`}
      className={buttonVariants({
        variant: 'ghost',
        size: 'sm',
        className: '-my-1 -mr-2.5 align-middle text-accent print:hidden',
      })}
    >
      <DocumentTextIcon />
      Recibo
    </a>
  )
  const formatGrossAndDeductions = ({ brutoCentavos, descuentosCentavos }: PayrollReceipt) =>
    `Bruto\u00a0${money(brutoCentavos)} · Desc.\u00a0${money(descuentosCentavos)}`

  return (
    <RecordTable
      label={`Recibos de ${run.periodo} en ${run.moneda}`}
      rows={run.recibos}
      columns={[
        { key: 'person', header: 'Empleado', render: employeeLabel },
        { key: 'gross', header: 'Bruto', align: 'right', render: (row) => money(row.brutoCentavos) },
        { key: 'deductions', header: 'Desc.', align: 'right', render: (row) => money(row.descuentosCentavos) },
        { key: 'net', header: 'Neto', align: 'right', render: renderNetAmount },
        { key: 'link', header: <span className="sr-only">Recibo</span>, align: 'right', render: renderReceiptLink },
      ]}
      narrowColumns={[
        {
          key: 'person',
          header: 'Empleado',
          render: (row) => <TwoLineCell secondLine={formatGrossAndDeductions(row)}>{employeeLabel(row)}</TwoLineCell>,
        },
        {
          key: 'net',
          header: 'Neto',
          align: 'right',
          render: (row) => <TwoLineCell secondLine={renderReceiptLink(row)}>{renderNetAmount(row)}</TwoLineCell>,
        },
      ]}
    />
  )
}
