/*
 * Shows the household's subscriptions with their monthly equivalent, which comes ready from `kpis`
 * and is not summed here. One form state links the button in the card's header to
 * `SubscriptionForm`, so the button can open a form that is rendered elsewhere in the card.
 * Without `writes` neither of them is rendered, and the lines receive no `writes` either, which
 * leaves the list read-only.
 */
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { PlainList } from '#workspaces/shared/page/PlainList.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import { OpenFormButton, useInlineForm } from '../forms/InlineForm.tsx'
import { formatAmount } from '../householdLabels.ts'
import type { ViewProps } from '../useHouseholdData.ts'
import { SubscriptionForm } from './SubscriptionForm.tsx'
import { SubscriptionLine } from './SubscriptionLine.tsx'

export function Subscriptions({ data, writes }: ViewProps) {
  const { subscriptions, kpis, moneda } = data
  const form = useInlineForm()
  return (
    <TitledCard
      title="Suscripciones y gastos fijos"
      description={`Equivalente mensual activo en ${moneda}: ${formatAmount(kpis.subscriptionsMonthlyCents, moneda)}`}
      action={writes && <OpenFormButton form={form}>Nueva suscripción</OpenFormButton>}
    >
      {writes && <SubscriptionForm form={form} writes={writes} />}
      {subscriptions.length ? (
        <PlainList>
          {subscriptions.map((subscription) => (
            <SubscriptionLine key={subscription.id} subscription={subscription} data={data} writes={writes} />
          ))}
        </PlainList>
      ) : (
        <EmptyState>Todavía no cargaste suscripciones ni gastos fijos.</EmptyState>
      )}
    </TitledCard>
  )
}
