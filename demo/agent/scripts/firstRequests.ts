// Answers to what new users ask: the examples of the welcome tour, and how to begin.
import { addDays } from '#locale/calendar.ts'
import { PAYMENT_METHOD_NAMES } from '../../areas/currentAccounts/statement.ts'
import { BILLS, CARD_SALES, INVOICES, putInTab, widgetDraft } from '../../board/drafts.ts'
import { addSection, type WidgetDraft } from '../../board/sections.ts'
import { payoutCents } from '../../company/money/calculations.ts'
import { sumOf } from '../../company/sums.ts'
import {
  formatMarkdownTable,
  formatMoney,
  groupAndSortBySum,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

/**
 * Answers with a lookup step and then a message. Every figure comes from filterVisible, so records
 * it leaves out enter neither the totals nor the counts. Nothing is stored, and repeating the
 * question works everything out again.
 */
function* answerWeekCollections(context: ScriptContext): Steps {
  const { trade, company, filterVisible } = recordsForQuestion(context)
  const desde = addDays(context.today, -6)
  // Going back six days gives seven days with today included: if today is the 10th, desde is the
  // 4th. Voided payments are dropped here, before the split by currency, so neither total below
  // can include them.
  const recent = filterVisible(trade.payments).filter(({ date, voided }) => !voided && date >= desde)
  // Pesos and the other currency are split so that their cents are never added together. The table
  // and the first total use only this list.
  const payments = recent.filter(isInPesos)
  const dollars = recent.filter((payment) => !isInPesos(payment))
  // A settlement counts by the day it is paid out. The upper limit leaves out those whose payday
  // is still ahead, so the message speaks only of money that has been paid.
  const payouts = filterVisible(company.money.settlements).filter(
    ({ payday }) => payday >= desde && payday <= context.today,
  )
  // The lookup step carries the payments of both currencies, so its result can hold more records
  // than the peso table adds up.
  yield toolCall(
    'consultar_cobros',
    { desde, hasta: context.today },
    resultWithSource('Cobros', recent, { desde, hasta: context.today }),
    1200,
  )
  // Serves both the totals and groupAndSortBySum, which calls it once it has the members of a
  // group. The sum of the rows and the total above the table therefore follow the same rule.
  const sumCents = (some: typeof payments) => sumOf(some, ({ cents }) => cents)
  // The last two paragraphs are conditional. When there are no dollar payments or no payouts, the
  // expression gives false instead of text, and that sentence is left out of the answer.
  yield say(
    `En los últimos siete días tus clientes pagaron **${formatMoney(sumCents(payments))}**, en ${pluralize(payments.length, 'cobro')}.`,
    formatMarkdownTable(
      ['Medio', 'Cobros', 'Importe'],
      groupAndSortBySum(payments, ({ method }) => method, sumCents).map(({ key, members, cents }) => [
        PAYMENT_METHOD_NAMES[key],
        members.length,
        formatMoney(cents),
      ]),
    ),
    dollars.length > 0 &&
      `En dólares, aparte: **${formatMoney(sumCents(dollars), 'USD')}** en ${pluralize(dollars.length, 'cobro')}.`,
    payouts.length > 0 &&
      `Además, las tarjetas te liquidaron **${formatMoney(sumOf(payouts, payoutCents))}** después de los descuentos, en ${pluralize(payouts.length, 'liquidación', 'liquidaciones')}.`,
  )
}

/**
 * Adds a section. The answer continues for a moment afterwards, because the portal opens a new section only during an
 * answer.
 */
function* buildSection(
  { demo, session }: ScriptContext,
  titulo: string,
  icono: string,
  resumen: string,
  widgets: WidgetDraft[],
): Steps {
  // Runs before the first yield, so the section already exists when the tool call is shown. The
  // tool result reports the id that addSection returns, not the one passed in.
  const { id } = addSection(demo, session.organization, { section: { id: '', titulo, icono, resumen, widgets } })
  yield toolCall('crear_seccion', { titulo }, { id, titulo, resumen }, 1200)
  yield think('Reviso que todo tenga datos.', 1500)
  yield say(`Listo: **${titulo}** ya está en tu menú, con una pestaña para cada cosa.`)
}

/**
 * These two drafts are created once, when the module loads, whereas the other drafts in the
 * sections below are made anew on each call.
 */
const DUE = [
  widgetDraft(6, 'antiguedad', 'Cobros por vencimiento', INVOICES),
  widgetDraft(6, 'antiguedad', 'Servicios y gastos por vencimiento', BILLS),
]

/**
 * Returns the generator of buildSection without running it; the section is added only when the
 * steps are read. Spreading INVOICES into a new object sets periodo for the monthly chart alone
 * and leaves the shared constant as it was for the other widgets.
 */
const buildSalesSection = (context: ScriptContext) =>
  buildSection(context, 'Ventas y vencimientos', 'ventas', 'Cómo venimos vendiendo y qué vence.', [
    ...putInTab('Ventas', [
      widgetDraft(6, 'kpi', 'Facturado en pesos', INVOICES),
      widgetDraft(6, 'kpi', 'Ventas con tarjeta', CARD_SALES),
      widgetDraft(12, 'columnas', 'Facturación por mes', { ...INVOICES, periodo: 'anio_actual' }),
    ]),
    ...putInTab('Vencimientos', DUE),
  ])

/**
 * Works like the sales section. The drafts keep the order of the two putInTab calls, and only the
 * invoice table sets its own periodo.
 */
const buildCustomerSection = (context: ScriptContext) =>
  buildSection(
    context,
    'Seguimiento de clientes',
    'clientes',
    'El próximo contacto con cada cliente y lo que falta cobrar.',
    [
      ...putInTab('Próximos contactos', [widgetDraft(12, 'crm_pipeline', 'Oportunidades')]),
      ...putInTab('Pagos pendientes', [
        widgetDraft(12, 'antiguedad', 'Lo que nos deben', INVOICES),
        widgetDraft(12, 'tabla', 'Facturas emitidas', { ...INVOICES, periodo: '90d' }),
      ]),
    ],
  )

/**
 * Registers a company only when the organization has none. Asking a second time takes the other
 * branch and names what is there, so a repeated request creates no duplicate.
 */
function* registerCompany({ session: { organization } }: ScriptContext): Steps {
  // The names are joined with the bold marks inside the separator: for A and B, the marks around
  // the whole text and those in the separator together make both names bold and leave the word
  // between them plain.
  const known = organization.companies.map(({ nombre }) => nombre)
  if (!known.length) {
    // Earlier records are stored under the organization's own id. Give the new company the same id, so that these
    // records belong to it.
    organization.companies.push({ id: organization.id, nombre: organization.name })
    // The company is added before this step, so by the time the success shows, the record is in
    // place.
    yield toolCall('sociedades', { accion: 'crear', nombre: organization.name }, { ok: true })
    yield say(`Registré **${organization.name}**. Ya podés llevar sus [libros](/libros).`)
  } else
    yield say(`Tu empresa ya está registrada, con **${known.join('** y **')}**. La encontrás en [Libros](/libros).`)
}

/**
 * Shared by the two scripts that add a section. The const assertion keeps the literal types, which
 * the check against Script at the end of the list relies on.
 */
const building = { reads: 'invoices', needs: 'editar_tablero' } as const

/**
 * The patterns have no capitals or accents, so they fit a request only after it has been folded:
 * "Registrá mi empresa." has to arrive as "registra mi empresa." to match. A new pattern must be
 * written the same way. The steps are either a generator function, which receives the context, or
 * a fixed array when the answer needs no data.
 */
export default [
  {
    reads: 'invoices',
    needs: 'ver_facturacion',
    when: /resumen de (los )?(cobros|cobranzas)|cuanto (cobramos|nos pagaron) (esta|en la) semana/,
    example: 'Armame un resumen de los cobros de esta semana.',
    steps: answerWeekCollections,
  },
  {
    ...building,
    when: /\btablero de ventas y otra pestana.*/,
    example: 'Quiero un tablero de ventas y otra pestaña con los vencimientos.',
    steps: buildSalesSection,
  },
  {
    ...building,
    when: /\bseguimiento de clientes.*/,
    example: 'Creá un seguimiento de clientes con próximos contactos y pagos pendientes.',
    steps: buildCustomerSection,
  },
  {
    needs: 'editar_contabilidad',
    when: /^registra(r|me)? (mi|la|nuestra) (empresa|sociedad).*/,
    example: 'Registrá mi empresa.',
    steps: registerCompany,
  },
  {
    when: /^con este (excel|archivo|pdf).*/,
    example: 'Con este Excel, prepará una presentación para la reunión del equipo.',
    steps: [say('No me llegó ningún archivo. Adjuntalo con el botón **+** y mandame el pedido de nuevo.')],
  },
  {
    when: /\b((emitir|hacer|crear|cargar) (una |la |mi )?(primera )?factura|como (facturo|emito)).*/,
    example: '¿Cómo hago para emitir una factura?',
    steps: [
      say(
        'Entrá a [Facturación](/facturacion) y tocá **Nuevo comprobante**: elegís el cliente, cargás los productos y lo revisás antes de emitirlo en ARCA.',
        'La primera vez tenés que cargar los datos de la empresa que factura, con el botón **Configurar facturación** de esa pantalla.',
      ),
    ],
  },
] satisfies Script[]
