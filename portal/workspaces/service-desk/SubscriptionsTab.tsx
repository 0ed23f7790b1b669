/*
 * Lists the subscriptions and, for users who may edit data, offers a form that starts a new one.
 * The form takes its choices from the plans query and saves through the shared writes, while the
 * table reads the subscriptions query. The cell functions serve both a wide layout of four columns
 * and a narrow one of two, so both show the same facts.
 */
import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../shared/figures.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { RecordChoice } from '../shared/forms/RecordChoice.tsx'
import { RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { pluralize } from '../shared/pluralize.ts'
import { plansQuery, subscriptionsQuery } from './queries.ts'
import type { ServiceSubscription } from './records.ts'
import { serviciosCrmApi } from './serviciosCrmApi.ts'

function SubscriptionForm({ writes }: { writes: Writes }) {
  // The query itself is handed to RecordChoice along with the choices, since there is one text for
  // a failed load and another for an empty catalogue.
  const plans = useQuery(plansQuery)
  // The values are sent as they stand, so their names have to match what the API expects. The CUIT
  // is optional and goes out even when it is blank.
  const draft = useDraft(
    { clienteNombre: '', clienteCuit: '', planId: '' },
    { name: 'suscripcion', busy: writes.running === 'subscription', keptAcrossViews: true },
  )

  async function save() {
    // The message takes its names from the response. The draft knows only the id of the plan and
    // may have been edited while the request was running.
    const saved = await writes.run(
      'subscription',
      () => serviciosCrmApi.crearSuscripcion(draft.values),
      ({ clienteNombre, planNombre }) => `Suscripción activa para ${clienteNombre} (${planNombre}).`,
    )
    // After a failed write the entries stay in the form for another attempt.
    if (saved) draft.reset()
  }

  return (
    <FormCard
      title="Nueva suscripción"
      writes={writes}
      name="subscription"
      submitLabel="Activar abono"
      busyLabel="Activando…"
      onSubmit={save}
    >
      <Field label="Cliente" required>
        <TextInput {...draft.field('clienteNombre')} />
      </Field>
      <Field label="CUIT">
        <TextInput {...draft.field('clienteCuit')} />
      </Field>
      <RecordChoice
        label="Plan"
        emptyLabel="Elegir plan *"
        required
        className="@sm:col-span-2"
        {...draft.field('planId')}
        query={plans}
        choices={plans.data?.map((plan) => [
          plan.id,
          `${plan.nombre} (${centsToMoney(plan.precioMensualCentavos, plan.moneda)})`,
        ])}
        failure="No pudimos cargar los planes."
        none="Creá el primero en la pestaña «Planes y Bundles»."
      />
    </FormCard>
  )
}

/**
 * This and the next three functions stand outside the component, so that both column lists can be
 * constants shared by all renders.
 */
const renderCustomer = ({ clienteNombre }: ServiceSubscription) => (
  <span className="font-semibold">{clienteNombre}</span>
)
const formatStartDate = ({ fechaAlta }: ServiceSubscription) => formatDate(fechaAlta)
/**
 * Uses the price that comes with the subscription, not the list price of its plan.
 */
const formatPrice = ({ precioVigenteCentavos, moneda }: ServiceSubscription) =>
  centsToMoney(precioVigenteCentavos, moneda)
/**
 * The remaining months appear only while the promotion is active; otherwise the second line
 * receives no text.
 */
const renderPlan = ({ planNombre, promoActiva, mesesPromoRestantes }: ServiceSubscription) => (
  <TwoLineCell
    secondLine={
      promoActiva && (
        <span className="text-ok">{`Promo activa (${pluralize(mesesPromoRestantes, 'mes restante', 'meses restantes')})`}</span>
      )
    }
  >
    {planNombre}
  </TwoLineCell>
)

const COLUMNS: Columns<ServiceSubscription> = [
  { key: 'customer', header: 'Cliente', render: renderCustomer },
  { key: 'plan', header: 'Plan', render: renderPlan },
  { key: 'since', header: 'Alta', tabular: true, render: formatStartDate },
  { key: 'price', header: 'Precio vigente', align: 'right', render: formatPrice },
]

/**
 * Folds the four columns into two: the plan goes below the customer and the start date below the
 * price. A column added to the wide layout has to find a place here too, or narrow screens will
 * not show it.
 */
const NARROW_COLUMNS: Columns<ServiceSubscription> = [
  {
    key: 'customer',
    header: 'Cliente',
    // The plan is itself a two-line cell, so an active promotion adds a third line below the
    // customer.
    render: (row) => <TwoLineCell secondLine={renderPlan(row)}>{renderCustomer(row)}</TwoLineCell>,
  },
  {
    key: 'price',
    header: 'Precio vigente',
    align: 'right',
    // The date can be placed in a template string because its formatter returns text. A function
    // that returns JSX would print as [object Object] here.
    render: (row) => <TwoLineCell secondLine={`Alta ${formatStartDate(row)}`}>{formatPrice(row)}</TwoLineCell>,
  },
]

export function SubscriptionsTab({ writes }: { writes: Writes }) {
  const can = useCan()
  // The form depends on the permission, but the query hook below is called in every render, as
  // React requires.
  return (
    <>
      {can('editar_datos') && <SubscriptionForm writes={writes} />}
      <TitledCard title="Suscripciones">
        <ScreenState query={useQuery(subscriptionsQuery)} empty="Todavía no hay suscripciones cargadas.">
          {(rows) => <RecordTable label="Suscripciones" rows={rows} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} />}
        </ScreenState>
      </TitledCard>
    </>
  )
}
