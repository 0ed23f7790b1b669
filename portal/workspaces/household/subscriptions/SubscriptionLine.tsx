import { apiClient } from '#core/api/apiClient.ts'
import type { PersonalSubscription } from '#core/api/personalFinanceRecords.ts'
import { CancelledByUser } from '#core/api/write.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import { DeleteButton } from '../forms/DeleteButton.tsx'
import { FREQUENCIES, formatAmount, formatMonthTitle } from '../householdLabels.ts'
import type { ViewProps } from '../useHouseholdData.ts'
import { toPaymentMovement } from './subscriptionRules.ts'

type Props = ViewProps & { subscription: PersonalSubscription }

function SubscriptionButtons({ subscription, data, writes }: Required<Props>) {
  const { mes: month, moneda } = data
  const { id, title, active, amountCents, currency, frequency } = subscription
  const button = { writes, compact: true, 'aria-description': title }

  async function recordPayment() {
    // The row does not show whether this month's payment is already recorded, so ask before recording a second one. Do
    // not ask for weekly subscriptions, which are due several times a month.
    if (frequency !== 'semanal') {
      const { movements } = currency === moneda ? data : await apiClient.pfWorkspace({ mes: month, moneda: currency })
      const isRecorded = movements.some((one) => one.kind === 'expense' && one.title === title)
      const message = `«${title}» ya está registrado en ${formatMonthTitle(month)}.`
      if (isRecorded && !(await confirmDialog({ message, confirm: 'Registrar otra vez' }))) throw new CancelledByUser()
    }
    return apiClient.pfCreateMovement(toPaymentMovement(subscription, month))
  }
  const registerSubscriptionPayment = () =>
    writes.run(
      // Use a separate name for each payment. After a lost response, only a repetition of this payment then needs a
      // confirmation.
      `pay ${id} ${month}`,
      recordPayment,
      // The page does not show payments in other currencies. Confirm them with a message, so that the user does not
      // record them twice.
      currency === moneda
        ? undefined
        : `Registramos «${title}»: ${formatAmount(amountCents, currency)} en ${formatMonthTitle(month)}.`,
      'No pudimos registrar el pago.',
    )
  const toggleActive = () =>
    writes.run(
      'toggle',
      () => apiClient.pfToggleSubscription(id, !active),
      undefined,
      active ? 'No pudimos pausar la suscripción.' : 'No pudimos activar la suscripción.',
    )

  return (
    <div className="flex @2xl:w-72 w-full items-center @2xl:justify-end gap-2 @max-2xl:*:last:ml-auto print:hidden">
      {active && (
        <WriteButton {...button} name={`pay ${id} ${month}`} onClick={registerSubscriptionPayment}>
          Registrar en {month}
        </WriteButton>
      )}
      <WriteButton {...button} name="toggle" onClick={toggleActive}>
        {active ? 'Pausar' : 'Activar'}
      </WriteButton>
      <DeleteButton
        writes={writes}
        label="Eliminar suscripción"
        recordName={title}
        remove={() => apiClient.pfDeleteSubscription(id)}
        errorText="No pudimos eliminar la suscripción."
      />
    </div>
  )
}

export function SubscriptionLine({ subscription, data, writes }: Props) {
  const { title, category, frequency, billingDay, active, amountCents, currency } = subscription
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2.5 py-3">
      <div className="grid min-w-0 flex-1 grid-cols-[1fr_auto] items-center gap-x-3 gap-y-1">
        <span className={`wrap-anywhere font-semibold ${active ? '' : 'text-muted line-through'}`}>{title}</span>
        <span className="figures @2xl:row-span-2 font-semibold">{formatAmount(amountCents, currency)}</span>
        <div className="@max-2xl:col-span-2 flex flex-wrap gap-1.5">
          <Pill>{category}</Pill>
          <Pill tone={active ? 'ok' : 'neutral'}>{`${FREQUENCIES[frequency] ?? frequency} · día ${billingDay}`}</Pill>
        </div>
      </div>
      {writes && <SubscriptionButtons subscription={subscription} data={data} writes={writes} />}
    </li>
  )
}
