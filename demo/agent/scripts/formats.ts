// Answers that show what a chat message can contain: long formatted text, code, a diagram, failed steps, results.
import { formatDate } from '#locale/formatDates.ts'
import { BEST_SELLER_NAMES } from '../../company/trade/catalogue.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import {
  describeInvoiceCount,
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
  totalOf,
} from '../recordsForQuestion.ts'
import {
  createTrialScriptFields,
  type Script,
  type ScriptContext,
  type Step,
  type Steps,
  say,
  think,
  toolCall,
} from '../script.ts'

/**
 * Counted in characters of the joined Markdown. It is a threshold for starting another customer,
 * not a hard maximum.
 */
const REPORT_LENGTH = 30_000

/**
 * Puts the language on the opening fence and each argument on a line of its own, so two lines of
 * SQL give a block of four lines.
 */
const formatCodeBlock = (language: string, ...lines: string[]) => [`\`\`\`${language}`, ...lines, '```'].join('\n')

/**
 * The error takes the place of the result and ok is false, which is what marks the step as failed.
 * The arguments stay empty.
 */
function createFailedToolCall(name: string, error: string): Step {
  return { type: 'tool', name, args: {}, ok: false, result: { error }, ms: 1200 }
}

/**
 * Builds the whole report before the first yield, then shows the lookup and sends all sections as
 * one message.
 */
function* answerCustomerReport(context: ScriptContext): Steps {
  const { sales, sumOwedCents } = recordsForQuestion(context)
  // Sums, shares and averages need a single currency, so invoices in dollars stay out of the whole
  // report.
  const invoices = sales.filter(isInPesos)
  const sections = ['# Informe de clientes', 'De mayor a menor facturación en pesos, con IVA.']
  for (const { key: customer, members, cents } of groupAndSortBySum(invoices, (invoice) => invoice.customer, totalOf)) {
    // Checked before a customer is added, so the last section is complete and the text may exceed
    // the limit by up to one section. Groups come with the largest sums first, so the customers
    // left out are the smallest.
    if (sections.join('\n\n').length >= REPORT_LENGTH) break
    // Records with an associated voucher are hidden from the table only; they still count in the
    // sum and the number of invoices above it. The slice takes the last four in record order, or
    // fewer if there are fewer.
    const rows = members
      .filter(({ associated }) => !associated)
      .slice(-4)
      .map((invoice) => [formatVoucherNumber(invoice), formatDate(invoice.date), formatMoney(invoice.totalCents)])
    // The share is measured against all peso invoices, including customers the limit leaves out:
    // 25,000 of 100,000 gives 25%. The average can't divide by zero, because a group has at least
    // one member. The empty text keeps the list made of strings when there is no table.
    sections.push(
      `## ${customer.name}`,
      `Le facturaste **${formatMoney(cents)}** en ${describeInvoiceCount(members)}, el ${formatPercent(cents, totalOf(invoices))} del total. Está en ${customer.city} y paga a ${customer.termDays} días. Estas son sus últimas facturas:`,
      formatMarkdownTable(['Factura', 'Fecha', 'Importe'], rows, 2) || '',
      `- Sin cobrar: **${formatMoney(sumOwedCents(members))}**\n- Factura promedio: ${formatMoney(cents / members.length)}\n- CUIT: \`${customer.taxId}\``,
    )
  }
  yield toolCall('consultar_facturacion', {}, resultWithSource('Facturación', invoices))
  yield say(...sections)
}

/**
 * A fixed array, since the answer uses no records. The diagram is Mermaid source, so its line
 * breaks and arrows are syntax, not layout.
 */
const collectionCircuit = [
  think('Dibujo el circuito, de la factura al cobro.'),
  say(
    'Un circuito de cobranza simple, de la factura al dinero en el banco:',
    formatCodeBlock(
      'mermaid',
      'flowchart LR',
      '  A[Factura emitida] --> B{¿Pagó?}',
      '  B -- Sí --> C[Conciliar con el banco]',
      '  B -- No --> D[Recordatorio]',
      '  D --> E[Llamada a los 7 días]',
    ),
    '1. **Al emitir**, mandá la factura con los datos para transferir.\n2. **Al vencer**, un recordatorio por correo.\n3. **A los 7 días**, una llamada:\n   - pedí una fecha de pago;\n   - anotala en la cuenta del cliente.',
  ),
]

/**
 * SUMAR.SI.CONJUNTO takes the range to add first and then the range to test. Both the formula and
 * the query compare strictly with today, so an invoice due today doesn't count as overdue yet.
 */
const overdueFormula = [
  say(
    'Con el vencimiento en la columna `C` y el importe en la `D`, esta fórmula suma lo vencido:',
    formatCodeBlock('excel', '=SUMAR.SI.CONJUNTO(D:D; C:C; "<"&HOY())'),
    'Y lo mismo, por cliente, en una base de datos:',
    formatCodeBlock(
      'sql',
      'SELECT cliente, SUM(importe) AS vencido',
      'FROM facturas',
      'WHERE pagada_el IS NULL AND vence < CURRENT_DATE',
      'GROUP BY cliente',
      'ORDER BY vencido DESC;',
    ),
    '> Para marcar las filas, pintá las vencidas de #FDE7E4 y las cobradas de #E3F5EA.',
  ),
]

/**
 * Runs through a failure, a retry, a wait, two searches without results and a second failure
 * before the answer. The wait lasts the 1500 that the retry announces; change the two together.
 * The type annotation keeps the handwritten type values as literals instead of plain strings.
 */
const failingSteps: Step[] = [
  say('Busco la lista del proveedor.'),
  createFailedToolCall('leer_pagina', 'socket hang up'),
  { type: 'retry', attempt: 1, max: 3, waitMs: 1500, motivo: 'ocupado' },
  { type: 'wait', ms: 1500 },
  toolCall('buscar_web', {}, { resultados: [] }),
  toolCall('buscar_web', {}, { resultados: [] }),
  createFailedToolCall('leer_pagina', 'HTTP 403'),
  say('El sitio del proveedor no deja leer la lista de precios. Si me la adjuntás, la comparo con la tuya.'),
]

/**
 * The card name has to stay one that the program doesn't know, as the message says. If such a card
 * were added, this script would no longer show how an unknown result looks.
 */
const results = [
  toolCall(
    'ver_stock',
    {},
    { card: 'nota_interna', titulo: 'Lista mayorista', resumen: pluralize(BEST_SELLER_NAMES.length, 'producto') },
  ),
  say('Es un resultado de prueba, de un tipo que el programa no conoce.'),
]

/**
 * The patterns aren't anchored, so a word anywhere in the request is enough: "circuito de cobr"
 * fits both cobro and cobranza.
 */
export default [
  {
    when: /informe de (todos los )?clientes/,
    reads: 'invoices',
    needs: 'ver_facturacion',
    example: 'Armame un informe de todos los clientes.',
    steps: answerCustomerReport,
  },
  { when: /circuito de cobr|diagrama/, example: 'Dibujá el circuito de cobranza.', steps: collectionCircuit },
  { when: /formula|\bsql\b/, example: 'Pasame una fórmula para marcar las facturas vencidas.', steps: overdueFormula },
  { ...createTrialScriptFields('fallas'), steps: failingSteps },
  { ...createTrialScriptFields('resultados'), steps: results },
] satisfies Script[]
