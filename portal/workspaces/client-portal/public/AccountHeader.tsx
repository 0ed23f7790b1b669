import { Card } from '#core/ui/Card.tsx'
import { PageHeading } from '#core/ui/PageHeading.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { businessToday } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { PORTAL_PARTY_LABELS } from '../labels.ts'
import type { ClientPortalView } from '../records.ts'

type BalanceProps = { label: string; valueClassName: string; cents: Cents; currency: string; view: ClientPortalView }

function Balance({ label, valueClassName, cents, currency, view }: BalanceProps) {
  return (
    <div>
      <dt className="text-compact text-muted">{label}</dt>
      <dd className={`figures whitespace-nowrap ${valueClassName}`}>{centsToMoney(cents, currency)}</dd>
      {cents < 0 && <dd className="text-muted text-note">A {view.tipo === 'cliente' ? 'tu' : 'nuestro'} favor</dd>}
    </div>
  )
}

/** Shows the company, the recipient and the balance, like the head of a letter. */
export function AccountHeader({ view }: { view: ClientPortalView }) {
  return (
    <Card className="wrap-anywhere grid gap-4 p-4.5">
      <div className="flex items-center justify-between gap-3 border-b pb-3.5">
        <p className="font-bold text-caption uppercase tracking-wider">{view.empresaNombre}</p>
        <Pill tone="accent">Portal de {PORTAL_PARTY_LABELS[view.tipo]}</Pill>
      </div>
      <div className="flex gap-x-8 gap-y-4 max-sm:flex-col sm:items-start">
        <div className="min-w-0 flex-1">
          <PageHeading className="text-title">{view.contraparteNombre}</PageHeading>
          {view.contraparteCuit && <p className="figures text-muted text-note">CUIT {view.contraparteCuit}</p>}
          <PrintOnly text={`Saldos al ${formatDate(businessToday())}`} />
          {view.mensajeBienvenida && <p className="mt-2 whitespace-pre-line">{view.mensajeBienvenida}</p>}
        </div>
        <dl className="grid gap-2 rounded-control bg-soft px-4 py-3 sm:text-right">
          <Balance
            label="Saldo en pesos"
            valueClassName="text-display max-[380px]:text-figure"
            cents={view.saldoArsCentavos}
            currency="ARS"
            view={view}
          />
          {view.saldoUsdCentavos > 0 && (
            <Balance
              label="Saldo en dólares"
              valueClassName="text-figure"
              cents={view.saldoUsdCentavos}
              currency="USD"
              view={view}
            />
          )}
        </dl>
      </div>
    </Card>
  )
}
