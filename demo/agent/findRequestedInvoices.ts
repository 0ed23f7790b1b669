import { isDayWithin, periodInMessage } from './periods.ts'
import { isInPesos, recordsForQuestion, resultWithSource } from './recordsForQuestion.ts'
import { type ScriptContext, toolCall } from './script.ts'

/** Returns the invoices of the period that a message asks about, and the tool step in which the agent looks them up. */
export function findRequestedInvoices(context: ScriptContext) {
  const period = periodInMessage(context)
  const invoices = recordsForQuestion(context).sales.filter(({ date }) => isDayWithin(period, date))
  const { desde, hasta } = period
  const lookUp = toolCall(
    'consultar_facturacion',
    { desde, hasta },
    resultWithSource('Facturación', invoices, period),
    1200,
  )
  return { period, invoices, pesos: invoices.filter(isInPesos), lookUp }
}
