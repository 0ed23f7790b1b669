// Work in three turns: the agent asks a question, proposes a plan, and carries it out once the user has approved it.
import { capitalize, foldText } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import { sumOf } from '../../company/sums.ts'
import { MONTHS, requestedPeriod, within } from '../periods.ts'
import { dollarsApart, formatMoney, isInPesos, recordsForQuestion, table, totalOf } from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

type Books = ReturnType<typeof recordsForQuestion>
type InvoiceOrOrder = Books['sales' | 'purchases'][number]

const invoiceRow = (record: InvoiceOrOrder, name: string) => ({
  date: record.date,
  cents: totalOf([record]),
  currency: record.currency,
  name,
})

const SUBJECTS = [
  {
    name: 'Ventas',
    step: 'Sumar las facturas emitidas',
    needs: 'ver_facturacion',
    origin: { tool: 'consultar_facturacion', plataformas: ['Facturación'], entidad: 'ventas' },
    records: ({ sales }: Books): InvoiceOrOrder[] => sales,
    rows: ({ sales }: Books) => sales.map((sale) => invoiceRow(sale, sale.customer.name)),
  },
  {
    name: 'Compras',
    step: 'Sumar las facturas de proveedores',
    needs: 'ver_contabilidad',
    origin: { tool: 'ver_compras', plataformas: ['Compras'], entidad: 'facturas' },
    records: ({ purchases }: Books): InvoiceOrOrder[] => purchases,
    rows: ({ purchases }: Books) => purchases.map((order) => invoiceRow(order, order.supplier.name)),
  },
  {
    name: 'Bancos',
    step: 'Revisar lo que entró y salió de los bancos',
    needs: 'ver_conciliacion',
    origin: { tool: 'consultar_caja', plataformas: ['Bancos'], entidad: 'movimientos' },
    records: (): InvoiceOrOrder[] => [],
    rows: ({ company, known }: Books) =>
      known(company.money.movements).flatMap(({ date, cents, currency, description: name }) =>
        cents === null ? [] : { date, cents, currency, name },
      ),
  },
] as const

const allowedSubjects = ({ session }: ScriptContext) =>
  SUBJECTS.filter(({ needs }) => hasPermission(session.user.access, needs))

/** Returns the subjects that the user's answer names, or all if it names none. */
function chosenSubjects(ask: ScriptContext) {
  const named = allowedSubjects(ask).filter(({ name }) => ask.words.includes(foldText(name)))
  return named.length ? named : allowedSubjects(ask)
}

/** Returns the plan with the first `done` steps completed. Without `done`, the plan waits for approval. */
function plan(ask: ScriptContext, done?: number) {
  const steps = [...chosenSubjects(ask).map(({ step }) => step), 'Armar el resumen']
  const stateOf = (index: number) => (index < (done ?? 0) ? 'hecho' : index === done ? 'en_curso' : 'pendiente')
  const titulo = `Revisar lo que pasó ${requestedPeriod(ask).label}`
  const pasos = steps.map((texto, index) => ({ texto, estado: stateOf(index) }))
  return toolCall(
    'plan',
    { titulo },
    { titulo, pasos, hechos: done ?? 0, total: pasos.length, aprobar: done === undefined },
    200,
  )
}

function* questions(ask: ScriptContext): Steps {
  const opciones = allowedSubjects(ask).map(({ name }) => ({ texto: name }))
  const preguntas = [
    { pregunta: '¿Qué mes cerramos?', opciones: [{ texto: 'El mes pasado' }, { texto: 'Este mes, hasta hoy' }] },
    { pregunta: '¿Qué reviso?', multiple: true, otra: false, opciones },
  ]
  yield say('Vamos. Antes de empezar necesito saber dos cosas.')
  yield toolCall('ofrecer_opciones', {}, { preguntas }, 300)
}

function* proposal(ask: ScriptContext): Steps {
  yield think('Ordeno los pasos antes de empezar.')
  yield say('Te propongo este plan. Solo voy a mirar tus datos: no cambio nada.')
  yield plan(ask)
  yield offer(`plan aprobado: ${ask.words}`)
}

function* review(ask: ScriptContext): Steps {
  const books = recordsForQuestion(ask)
  const { label, ...period } = requestedPeriod(ask)
  const subjects = chosenSubjects(ask)
  const lines = []
  for (const [index, { name, origin, rows }] of subjects.entries()) {
    const read = rows(books).filter((row) => isInPesos(row) && within(period, row.date))
    const muestra = read.slice(-5).map((row) => ({ fecha: row.date, comercio: row.name, importe: row.cents / 100 }))
    const { tool: command, ...source } = origin
    const procedencia = {
      tipo: 'registros',
      ...source,
      ...period,
      registros: read.length,
      actualizado: ask.demo.now(),
      muestra,
    }
    yield plan(ask, index)
    yield toolCall(command, period, { cantidad: read.length, procedencia }, 2200)
    lines.push([
      name === 'Bancos' ? 'Bancos, cambio del saldo' : `${name}, con IVA`,
      read.length,
      formatMoney(sumOf(read, ({ cents }) => cents)),
    ])
  }
  yield plan(ask, subjects.length)
  yield think('Pongo los totales en una tabla.', 1200)
  yield plan(ask, subjects.length + 1)
  yield say(
    `${capitalize(label)}, en pesos:`,
    table(['Concepto', 'Registros', 'Total'], lines),
    ...subjects.map(({ name, records }) => {
      const dollars = dollarsApart(records(books).filter(({ date }) => within(period, date)))
      return dollars && `${name}. ${dollars}`
    }),
    'Abajo, en “De dónde salió”, están los últimos registros de cada total.',
  )
}

const reviewing = { reads: 'invoices', needs: 'ver_facturacion' } as const

export default [
  {
    ...reviewing,
    when: new RegExp(`cierre del? mes|cerrar (el mes|${MONTHS})`),
    example: 'Ayudame con el cierre del mes',
    steps: questions,
  },
  {
    ...reviewing,
    priority: 20,
    when: /^¿que mes cerramos\?:/,
    example: '¿Qué mes cerramos?: el mes pasado',
    steps: proposal,
  },
  {
    ...reviewing,
    priority: 20,
    when: /^plan aprobado:/,
    example: 'Plan aprobado: cierre del mes pasado',
    steps: review,
  },
] satisfies Script[]
