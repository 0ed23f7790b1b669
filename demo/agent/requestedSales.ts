import { requestedPeriod, within } from './periods.ts'
import { inPesos, readFrom, recordsForQuestion } from './recordsForQuestion.ts'
import { type Ask, tool } from './script.ts'

/** Returns the invoices of the period that a message asks about, and the tool step in which the agent looks them up. */
export function requestedSales(ask: Ask) {
  const period = requestedPeriod(ask)
  const invoices = recordsForQuestion(ask).sales.filter(({ date }) => within(period, date))
  const { desde, hasta } = period
  const lookUp = tool('consultar_facturacion', { desde, hasta }, readFrom('Facturación', invoices, period), 1200)
  return { period, invoices, pesos: invoices.filter(inPesos), lookUp }
}
