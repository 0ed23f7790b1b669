import { Link } from 'react-router'
import type { BankMovement } from '#core/api/bankRecords.ts'
import { path } from '#core/api/path.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { ArrowUpRightIcon, CheckIcon } from '#locale/brivokUiIcons.ts'
import { findInvoiceMatch } from './movementRules.ts'
import type { InvoiceMatches } from './useInvoiceMatches.ts'

export type MatchProps = { movement: BankMovement; otherMovements: readonly BankMovement[]; matches: InvoiceMatches }

export function InvoiceMatch({ movement, otherMovements, matches }: MatchProps) {
  const { confirming } = matches
  const outcome = matches.wasTried(movement) && !confirming.busy ? confirming : undefined
  const match = outcome?.notice
    ? undefined
    : findInvoiceMatch(movement, matches.suggestionsFor(movement), otherMovements)
  return (
    <>
      {match && (
        <DetailSection title="Coincidencia con Facturación">
          <p className="wrap-anywhere font-semibold">
            {match.voucherLabel} {match.voucherNumber} · {match.customerName}
          </p>
          <p className="text-compact text-muted">{match.reason}</p>
          <div className="mt-3.5 flex flex-wrap gap-2">
            {matches.mayConfirm && (
              <ActionButton
                type="button"
                variant="default"
                aria-disabled={confirming.busy}
                onClick={() => matches.confirm(movement, match)}
              >
                <CheckIcon />
                {confirming.running === match.id ? 'Imputando…' : 'Confirmar cobro'}
              </ActionButton>
            )}
            <Link to={path`/facturacion?tab=invoices&invoice=${match.invoiceId}`} className={buttonVariants()}>
              <ArrowUpRightIcon />
              Abrir factura
            </Link>
          </div>
        </DetailSection>
      )}
      {/* Show the result outside the section about the match, which disappears once the payment is recorded. */}
      <ActionLine notice={outcome?.notice} error={outcome?.error} scrollIntoView />
    </>
  )
}
