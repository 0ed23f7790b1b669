import { requestedPeriod, within } from './periods.ts'
import { isInPesos, readFrom, recordsForQuestion } from './recordsForQuestion.ts'
import { type ScriptContext, toolCall } from './script.ts'

/** Returns the invoices of the period that a message asks about, and the tool step in which the agent looks them up. */
export function requestedSales(ask: ScriptContext) {
  const period = requestedPeriod(ask)
  const invoices = recordsForQuestion(ask).sales.filter(({ date }) => within(period, date))
  const { desde, hasta } = period
  const lookUp = toolCall('consultar_facturacion', { desde, hasta }, readFrom('Facturación', invoices, period), 1200)
  return { period, invoices, pesos: invoices.filter(isInPesos), lookUp }
}
