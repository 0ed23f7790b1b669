// A conversation in three steps: the agent asks questions, proposes a plan, and carries it out once the user has
// approved it.
import { capitalize, foldForSearch } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import { sumOf } from '../../company/sums.ts'
import { isDayWithin, MONTHS, periodInMessage } from '../periods.ts'
import {
  describeDollarTotal,
  formatMarkdownTable,
  formatMoney,
  isInPesos,
  recordsForQuestion,
  totalOf,
} from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

/**
 * Derived from the function itself, so a change in what it returns shows up here as a type error.
 */
type Books = ReturnType<typeof recordsForQuestion>
type InvoiceOrOrder = Books['sales' | 'purchases'][number]

/**
 * Gives invoices and purchase orders the same row shape as bank movements, so carryOutPlan can
 * treat all subjects alike. totalOf expects a list, hence the array of one.
 */
const createInvoiceRow = (record: InvoiceOrOrder, name: string) => ({
  date: record.date,
  cents: totalOf([record]),
  currency: record.currency,
  name,
})

/**
 * Each entry joins the name offered to the user, the plan item, the permission and the way to get
 * the records. The array order is the order of the plan. The name also serves to recognize the
 * user's answer, so it must remain a word that appears in that answer.
 */
const SUBJECTS = [
  {
    name: 'Ventas',
    step: 'Sumar las facturas emitidas',
    needs: 'ver_facturacion',
    origin: { tool: 'consultar_facturacion', plataformas: ['Facturación'], entidad: 'ventas' },
    // Keeps the original records in both currencies, because the dollar totals are worked out from
    // these and not from the rows.
    records: ({ sales }: Books): InvoiceOrOrder[] => sales,
    rows: ({ sales }: Books) => sales.map((sale) => createInvoiceRow(sale, sale.customer.name)),
  },
  {
    name: 'Compras',
    step: 'Sumar las facturas de proveedores',
    needs: 'ver_contabilidad',
    origin: { tool: 'ver_compras', plataformas: ['Compras'], entidad: 'facturas' },
    records: ({ purchases }: Books): InvoiceOrOrder[] => purchases,
    rows: ({ purchases }: Books) => purchases.map((order) => createInvoiceRow(order, order.supplier.name)),
  },
  {
    name: 'Bancos',
    step: 'Revisar lo que entró y salió de los bancos',
    needs: 'ver_conciliacion',
    origin: { tool: 'consultar_caja', plataformas: ['Bancos'], entidad: 'movimientos' },
    // Movements are neither invoices nor orders, so banks pass an empty list to the dollar totals.
    records: (): InvoiceOrOrder[] => [],
    // A movement whose cents are null has no amount to add. Returning an empty array from flatMap
    // drops it, and any other movement yields one row.
    rows: ({ company, filterVisible }: Books) =>
      filterVisible(company.money.movements).flatMap(({ date, cents, currency, description: name }) =>
        cents === null ? [] : { date, cents, currency, name },
      ),
  },
] as const

/**
 * Used for the question, the plan and the work itself, so a subject without permission appears in
 * none of them.
 */
const listAllowedSubjects = ({ session }: ScriptContext) =>
  SUBJECTS.filter(({ needs }) => hasPermission(session.user.access, needs))

/** Returns the subjects that the user's answer names, or all if it names none. */
function findChosenSubjects(context: ScriptContext) {
  // Searches the folded names in the words of the message, so "ventas y bancos" picks two
  // subjects. Naming only a subject without permission counts as naming none.
  const named = listAllowedSubjects(context).filter(({ name }) => context.words.includes(foldForSearch(name)))
  return named.length ? named : listAllowedSubjects(context)
}

/** Returns a step that shows the plan. Without `completedCount`, the number of finished items, it asks for approval. */
function createReviewPlanStep(context: ScriptContext, completedCount?: number) {
  const steps = [...findChosenSubjects(context).map(({ step }) => step), 'Armar el resumen']
  // With a count of 1 and three items, the states are hecho, en_curso and pendiente. Without a
  // count, no item equals undefined and all stay pendiente. Zero differs from no count: the first
  // item is then in progress and no approval is asked.
  const stateOf = (index: number) =>
    index < (completedCount ?? 0) ? 'hecho' : index === completedCount ? 'en_curso' : 'pendiente'
  const titulo = `Revisar lo que pasó ${periodInMessage(context).label}`
  const pasos = steps.map((texto, index) => ({ texto, estado: stateOf(index) }))
  return toolCall(
    'plan',
    { titulo },
    { titulo, pasos, hechos: completedCount ?? 0, total: pasos.length, aprobar: completedCount === undefined },
    200,
  )
}

/**
 * Ends the answer after the questions. The reply arrives as a new message, handled by the second
 * script.
 */
function* askQuestions(context: ScriptContext): Steps {
  const opciones = listAllowedSubjects(context).map(({ name }) => ({ texto: name }))
  // The second script recognizes the reply by the text of the first question, so a change of
  // wording here needs the same change in its pattern.
  const preguntas = [
    { pregunta: '¿Qué mes cerramos?', opciones: [{ texto: 'El mes pasado' }, { texto: 'Este mes, hasta hoy' }] },
    { pregunta: '¿Qué reviso?', multiple: true, otra: false, opciones },
  ]
  yield say('Vamos. Antes de empezar necesito saber dos cosas.')
  yield toolCall('ofrecer_opciones', {}, { preguntas }, 300)
}

function* proposePlan(context: ScriptContext): Steps {
  yield think('Ordeno los pasos antes de empezar.')
  yield say('Te propongo este plan. Solo voy a mirar tus datos: no cambio nada.')
  yield createReviewPlanStep(context)
  // The offered text repeats the user's words after the prefix. The month and the subjects aren't
  // stored anywhere else: carryOutPlan reads them again from that text.
  yield offer(`plan aprobado: ${context.words}`)
}

function* carryOutPlan(context: ScriptContext): Steps {
  const books = recordsForQuestion(context)
  // The label is for the reader. The remaining fields are the limits, which go unchanged to the
  // day filter, the tool calls and the sources.
  const { label, ...period } = periodInMessage(context)
  const subjects = findChosenSubjects(context)
  const lines = []
  for (const [index, { name, origin, rows }] of subjects.entries()) {
    // Only pesos are kept, so the total of each subject can be added up in one currency.
    const rowsInPeriod = rows(books).filter((row) => isInPesos(row) && isDayWithin(period, row.date))
    const muestra = rowsInPeriod
      .slice(-5)
      .map((row) => ({ fecha: row.date, comercio: row.name, importe: row.cents / 100 }))
    // The tool name is taken out because it names the call; the rest of the origin describes the
    // source.
    const { tool: command, ...source } = origin
    const procedencia = {
      tipo: 'registros',
      ...source,
      ...period,
      registros: rowsInPeriod.length,
      actualizado: context.demo.now(),
      muestra,
    }
    // The plan is shown again before each lookup, with this subject in progress and the earlier
    // ones done.
    yield createReviewPlanStep(context, index)
    yield toolCall(command, period, { cantidad: rowsInPeriod.length, procedencia }, 2200)
    lines.push([
      name === 'Bancos' ? 'Bancos, cambio del saldo' : `${name}, con IVA`,
      rowsInPeriod.length,
      formatMoney(sumOf(rowsInPeriod, ({ cents }) => cents)),
    ])
  }
  // The index now points at the summary, the item after the subjects. With two subjects the counts
  // run 0, 1, 2 and finally 3, which marks all three items as done.
  yield createReviewPlanStep(context, subjects.length)
  yield think('Pongo los totales en una tabla.', 1200)
  yield createReviewPlanStep(context, subjects.length + 1)
  yield say(
    `${capitalize(label)}, en pesos:`,
    formatMarkdownTable(['Concepto', 'Registros', 'Total'], lines),
    ...subjects.map(({ name, records }) => {
      // Uses the same period as the peso totals. When there is no dollar text, the empty value is
      // passed on in place of a sentence.
      const dollars = describeDollarTotal(records(books).filter(({ date }) => isDayWithin(period, date)))
      return dollars && `${name}. ${dollars}`
    }),
    'Abajo, en “De dónde salió”, están los últimos registros de cada total.',
  )
}

const reviewing = { reads: 'invoices', needs: 'ver_facturacion' } as const

/**
 * The three scripts form a chain in which each message leads to the next. "Plan aprobado: cierre
 * del mes pasado" also fits the first pattern, which isn't anchored, so the later steps carry a
 * priority and match from the start of the message.
 */
export default [
  {
    ...reviewing,
    when: new RegExp(`cierre del? mes|cerrar (el mes|${MONTHS})`),
    example: 'Ayudame con el cierre del mes',
    steps: askQuestions,
  },
  {
    ...reviewing,
    priority: 20,
    when: /^¿que mes cerramos\?:/,
    example: '¿Qué mes cerramos?: el mes pasado',
    steps: proposePlan,
  },
  {
    ...reviewing,
    priority: 20,
    when: /^plan aprobado:/,
    example: 'Plan aprobado: cierre del mes pasado',
    steps: carryOutPlan,
  },
] satisfies Script[]
