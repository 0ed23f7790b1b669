/*
 * Lists the production orders and lets users who can edit plan a new order or complete an open
 * one. Both writes go through the shared `writes` object under a name: 'order' for the form and
 * the order's id for a row. The table has a wide and a narrow set of columns, which reuse the same
 * formatting functions and the same button so that the two layouts agree. The form loads the
 * recipes itself, because an order starts from a recipe.
 */
import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { centsToMoney, formatQuantity } from '../shared/figures.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { QuantityField } from '../shared/forms/QuantityField.tsx'
import { RecordChoice } from '../shared/forms/RecordChoice.tsx'
import { WriteButton } from '../shared/forms/WriteButton.tsx'
import { createActionColumn, RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { parseQuantityOrOne, recordsToChoices, type TabProps } from './formParts.ts'
import { produccionApi } from './produccionApi.ts'
import { ordersQuery, recipesQuery } from './queries.ts'
import type { ProductionOrder } from './records.ts'

/**
 * The label and pill tone of each state. The Record type makes the compiler ask for an entry when
 * a state is added to ProductionOrder.
 */
const STATES: Record<ProductionOrder['estado'], [string, PillTone]> = {
  planificada: ['Planificada', 'accent'],
  en_proceso: ['En proceso', 'accent'],
  completada: ['Completada', 'ok'],
  cancelada: ['Cancelada', 'bad'],
}

/**
 * The name 'order' ties three things together: the write that is started, the busy flag of the
 * draft and the FormCard. Change it in all of them at once, or the form no longer notices its own
 * running write.
 */
function OrderForm({ writes }: { writes: Writes }) {
  // The query result goes to RecordChoice whole, so that the field can tell loading, failure and
  // an empty list apart.
  const recipes = useQuery(recipesQuery)
  const draft = useDraft(
    { bomId: '', lotes: '1', notas: '' },
    { name: 'orden-produccion', busy: writes.running === 'order', keptAcrossViews: true },
  )

  async function createOrder() {
    // The form holds `lotes` as text, so it is replaced by a number after the spread. Text that is
    // not a quantity counts as 1: '10 lotes' sends 1, '10' sends 10. QuantityField gets the same
    // fallback of 1, so its warning matches what is sent.
    const send = () => produccionApi.crearOrden({ ...draft.values, lotes: parseQuantityOrOne(draft.values.lotes) })
    // The draft is reset only when the run reports success, so a failed request leaves the entered
    // values in place for another try.
    if (await writes.run('order', send, ({ numero }) => `Orden de producción #${numero} planificada.`)) draft.reset()
  }

  return (
    <FormCard
      title="Nueva orden de producción"
      writes={writes}
      name="order"
      submitLabel={
        <>
          <PlusIcon />
          Planificar orden
        </>
      }
      onSubmit={createOrder}
    >
      <RecordChoice
        label="Receta / BOM"
        emptyLabel="Elegir receta / BOM *"
        required
        className="@sm:col-span-2"
        query={recipes}
        choices={recordsToChoices(recipes.data)}
        failure="No pudimos cargar las recetas."
        none="Todavía no hay recetas. Creá la primera en la pestaña «Recetas / BOM»."
        {...draft.field('bomId')}
      />
      <QuantityField label="Cantidad de lotes" required fallbackQuantity={1} {...draft.field('lotes')} />
      <Field label="Notas">
        <TextInput {...draft.field('notas')} />
      </Field>
    </FormCard>
  )
}

/**
 * Built from the order that the completing request returns, so the message gives the units
 * actually produced and not the expected ones.
 */
const orderCompletedMessage = ({ numero, unidadesProducidas }: ProductionOrder) =>
  `Orden #${numero} completada: se descontaron materias primas e ingresaron ${formatQuantity(unidadesProducidas)} unidades a Stock.`

/**
 * A completed order shows what was produced, any other state what is expected. With 2 batches, 100
 * units expected and 96 produced, it reads '2 lote(s) · 96 prod.' once completed and '2 lote(s) ·
 * 100 esp.' before that.
 */
const formatBatches = ({ lotes, estado, unidadesProducidas, unidadesEsperadas }: ProductionOrder) =>
  `${formatQuantity(lotes)} lote(s) · ${estado === 'completada' ? `${formatQuantity(unidadesProducidas)} prod.` : `${formatQuantity(unidadesEsperadas)} esp.`}`

/**
 * The amount is in cents and is formatted in the order's own currency, so rows may differ in
 * currency.
 */
const formatCost = (order: ProductionOrder) => centsToMoney(order.costoTotalCentavos, order.moneda)

function renderState({ estado }: ProductionOrder) {
  // A state that STATES lacks falls back to its raw text with an undefined tone, so an unexpected
  // value from the server still renders.
  const [label, tone] = STATES[estado] ?? [estado]
  return <Pill tone={tone}>{label}</Pill>
}

export function OrdersTab({ writes, editable }: TabProps) {
  // Gives a falsy value, which React renders as nothing, if the user cannot edit or the order is
  // completed or cancelled. That leaves 'planificada' and 'en_proceso'. The order's id names the
  // write, so each row has its own running state, and `aria-description` adds the number because
  // the button text is the same in each row.
  const renderCompleteButton = (order: ProductionOrder) =>
    editable &&
    order.estado !== 'completada' &&
    order.estado !== 'cancelada' && (
      <WriteButton
        compact
        disappears
        writes={writes}
        name={order.id}
        aria-description={`#${order.numero}`}
        onClick={() => writes.run(order.id, () => produccionApi.completarOrden(order), orderCompletedMessage)}
      >
        Completar y mover stock
      </WriteButton>
    )

  // Built inside the component because the action column depends on `editable` and on the button,
  // which closes over `writes`. `createActionColumn` returns a list, hence the spread.
  const columns: Columns<ProductionOrder> = [
    { key: 'number', header: '#', tabular: true, render: ({ numero }) => `#${numero}` },
    {
      key: 'product',
      header: 'Receta / Producto',
      render: (order) => (
        <TwoLineCell secondLine={joinWithDots(order.bomCodigo, order.depositoNombre)}>
          {order.productoFinalNombre}
        </TwoLineCell>
      ),
    },
    { key: 'batches', header: 'Lotes / Unidades', tabular: true, render: formatBatches },
    { key: 'cost', header: 'Costo total', align: 'right', render: formatCost },
    {
      key: 'unit',
      header: 'Costo unit.',
      align: 'right',
      // The unit cost is read from the order, not divided from the total here.
      render: (order) => centsToMoney(order.costoUnitarioCentavos, order.moneda),
    },
    { key: 'state', header: 'Estado', render: renderState },
    ...createActionColumn(editable, renderCompleteButton),
  ]
  // The narrow layout has no action column: the button moves under the order in the first cell,
  // and the state goes under the cost. An action added to the wide columns must be placed here as
  // well.
  const narrowColumns: Columns<ProductionOrder> = [
    {
      key: 'order',
      header: 'Orden',
      render: (order) => (
        <div className="grid justify-items-start gap-1">
          <TwoLineCell secondLine={formatBatches(order)}>
            #{order.numero} {order.productoFinalNombre}
          </TwoLineCell>
          {renderCompleteButton(order)}
        </div>
      ),
    },
    {
      key: 'cost',
      header: 'Costo total',
      align: 'right',
      render: (order) => <TwoLineCell secondLine={renderState(order)}>{formatCost(order)}</TwoLineCell>,
    },
  ]

  return (
    <>
      {editable && <OrderForm writes={writes} />}
      <TitledCard title="Órdenes de producción">
        <ScreenState keepsData query={useQuery(ordersQuery)} empty="Todavía no hay órdenes de producción.">
          {(orders) => (
            <RecordTable
              label="Órdenes de producción"
              rows={orders}
              columns={columns}
              narrowColumns={narrowColumns}
              narrowUnder={1200}
            />
          )}
        </ScreenState>
      </TitledCard>
    </>
  )
}
