import type { ReactNode } from 'react'
import type { CustomerBalance, CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import type { Cents } from '#locale/money.ts'
import { customerDocumentText, UNIDENTIFIED_DOCUMENT } from '../../shared/CustomerPicker.tsx'
import { vatConditionName } from '../invoice/customers.ts'
import { FLAT_TILE } from '../parts/LabeledAmount.tsx'
import { formatBalance } from './customerSheet.ts'
import { InitialsSquare } from './InitialsSquare.tsx'

const ContactDetail = ({ text, copyLabel }: { text?: string; copyLabel?: string }) =>
  text && (
    <span className="flex min-h-6 min-w-0 items-center gap-0.5">
      {text}
      {copyLabel && <CopyButton text={text} label={copyLabel} className="size-6 [&_svg]:size-3.5" />}
    </span>
  )

/**
 * Shows the balance in one currency as tiles, and mentions debts in other currencies, which would otherwise be
 * overlooked.
 */
function BalanceTiles({ balances: [first, ...others] }: { balances: CustomerBalance[] }) {
  if (!first) return null
  const { currency, billedCents, collectedCents, pendingCents } = first
  const otherDebts = others.filter((other) => (other.pendingCents ?? 0) > 0)
  const tileProps = (cents: Cents | null) => ({ value: formatBalance(cents, currency), className: FLAT_TILE })
  return (
    <div className="grid @xl:grid-cols-3 grid-cols-1 gap-2">
      <StatTile {...tileProps(billedCents)} label={`Facturado · ${currency}`} />
      <StatTile {...tileProps(collectedCents)} label="Cobrado y retenido" tone="green" />
      <StatTile
        {...tileProps(pendingCents)}
        label="Saldo pendiente"
        tone={(pendingCents ?? 0) > 0 || otherDebts.length ? 'amber' : 'neutral'}
        detail={
          otherDebts.length > 0 &&
          `Además debe ${otherDebts.map((other) => formatBalance(other.pendingCents, other.currency)).join(' y ')}`
        }
      />
    </div>
  )
}

type Props = { sheet: CustomerSheet; typed: CustomerSheet; children: ReactNode }

/** Shows the name and the balance as saved, and all other values as typed in the form. */
export function CustomerHeader({ sheet, typed: { customer, profile }, children }: Props) {
  const saved = sheet.customer.id ? sheet.customer : undefined
  return (
    <Card className="grid grid-cols-1 gap-3.5 p-4.5">
      <div className="flex flex-wrap items-start gap-3">
        <div className="flex min-w-0 grow basis-72 items-start gap-3">
          <InitialsSquare name={saved?.name ?? (customer.name.trim() || 'NC')} className="size-12" />
          <div className="wrap-anywhere min-w-0">
            <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
              <h2 className="text-heading">{saved?.name ?? 'Nuevo cliente'}</h2>
              {saved && (customer.active ? <Pill tone="ok">Activo</Pill> : <Pill>Desactivado</Pill>)}
              <Pill>{vatConditionName(customer.vatCondition)}</Pill>
            </div>
            <div className="flex flex-wrap gap-x-3 text-muted text-note">
              {saved ? (
                <>
                  <ContactDetail
                    text={customerDocumentText(customer)}
                    copyLabel={customer.documentType === UNIDENTIFIED_DOCUMENT ? undefined : 'Copiar documento'}
                  />
                  <ContactDetail text={customer.email} copyLabel="Copiar correo" />
                  <ContactDetail text={customer.phone} />
                  <ContactDetail text={profile.owner && `Resp.: ${profile.owner}`} />
                </>
              ) : (
                'Completá los datos fiscales y comerciales para darlo de alta.'
              )}
            </div>
          </div>
        </div>
        {/* This box is wide enough for both buttons, so that the tabs below do not move when one of them is hidden. */}
        <div className="flex @2xl:min-w-76 flex-wrap @2xl:justify-end gap-2 empty:hidden print:hidden">{children}</div>
      </div>
      <BalanceTiles balances={sheet.balances} />
    </Card>
  )
}
