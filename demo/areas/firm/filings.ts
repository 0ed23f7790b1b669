import { monthOf } from '#locale/calendar.ts'
import { findObligationState, firmMonthLabel } from '#workspaces/month-end/firm/firmRules.ts'
import type { ClientObligations, FirmObligations, ObligationState } from '#workspaces/month-end/firm/records.ts'
import type { Organization, Session } from '../../accounts.ts'
import { sumOf } from '../../company/sums.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../demo.ts'
import { requireMonth } from '../../routes/requestValues.ts'
import { clientView, organizationsOf, SAMPLE_FIRM } from './access.ts'

/** `hasData`: the records of a sample company already contain the data for this filing. */
const FILINGS = [
  { clave: 'sueldos', corto: 'Sueldos', titulo: 'Liquidación de sueldos', dia_sugerido: 4 },
  { clave: 'cargas', corto: 'F. 931', titulo: 'Cargas sociales', dia_sugerido: 9 },
  { clave: 'bancos', corto: 'Bancos', titulo: 'Extractos bancarios', dia_sugerido: 10, hasData: true },
  { clave: 'retenciones', corto: 'SICORE', titulo: 'Retenciones practicadas', dia_sugerido: 11 },
  { clave: 'iibb', corto: 'IIBB', titulo: 'Ingresos Brutos', dia_sugerido: 15, hasData: true },
  { clave: 'libro-iva', corto: 'Libro IVA', titulo: 'Compras y ventas', dia_sugerido: 17, hasData: true },
  { clave: 'iva', corto: 'IVA', titulo: 'Declaración de IVA', dia_sugerido: 18, hasData: true },
  { clave: 'municipal', corto: 'Municipal', titulo: 'Seguridad e higiene', dia_sugerido: 22 },
]

/** The state of each filing in the month in which the server started. */
const STATES_THIS_MONTH: ObligationState[] = [
  'presentado',
  'presentado',
  'listo',
  'listo',
  'en_proceso',
  'recibido',
  'recibido',
  'no_aplica',
]
const MISSING_FILINGS: Record<string, string[]> = {
  'cruz-del-sur': ['retenciones', 'municipal'],
  'higiene-ribera': ['cargas'],
}

const filingStatesOf = statePerOwner((_: Organization, demo) => ({
  since: monthOf(demo.today()),
  states: new Map<string, ObligationState>(),
}))

const parseMonth = (month: string) => requireMonth(month, 'El período no es válido.')

/**
 * Returns a filing's initial state. Months before the server's start are filed, or not applicable in a new company. In
 * later months, the client's documents are missing.
 */
function initialFilingState(
  { id, sample }: Organization,
  since: string,
  month: string,
  index: number,
): ObligationState {
  const isKnown = sample || id === SAMPLE_FIRM
  if (month < since) return isKnown ? 'presentado' : 'no_aplica'
  if (month > since || !isKnown || MISSING_FILINGS[id]?.includes(FILINGS[index]?.clave ?? '')) return 'faltante'
  return STATES_THIS_MONTH[index] ?? 'faltante'
}

function clientFilings(demo: Demo, session: Session, company: Organization, month: string): ClientObligations {
  const { since, states } = filingStatesOf(company, demo)
  const obligaciones = FILINGS.map(({ hasData, ...filing }, index) => ({
    ...filing,
    estado: states.get(`${month} ${filing.clave}`) ?? initialFilingState(company, since, month, index),
    con_datos_en_brivok: Boolean(hasData && company.sample && month <= since),
  }))
  const missing = obligaciones.filter(({ estado }) => estado === 'faltante')
  const request = [
    `Hola, para cerrar ${firmMonthLabel(month)} de ${company.name} nos falta la documentación de:`,
    ...missing.map(({ titulo }) => `• ${titulo}`),
    '¿Nos la podés mandar? ¡Gracias!',
  ]
  return {
    ...clientView(company, session),
    faltantes_doc: missing.length,
    completadas: obligaciones.filter(({ estado }) => estado === 'listo' || estado === 'presentado').length,
    total: obligaciones.length,
    mensaje_reclamo: missing.length ? request.join('\n') : '',
    obligaciones,
  }
}

export function firmFilings(demo: Demo, session: Session, month: string): FirmObligations {
  const clientes = organizationsOf(session.user, demo).map((organization) =>
    clientFilings(demo, session, organization, parseMonth(month)),
  )
  return {
    resumen: {
      clientes_con_faltantes: clientes.filter(({ faltantes_doc }) => faltantes_doc).length,
      total_completadas: sumOf(clientes, ({ completadas }) => completadas),
      total_obligaciones: sumOf(clientes, ({ total }) => total),
    },
    clientes,
  }
}

export function setFilingState(demo: Demo, company: Organization, month: string, clave: string, state: string) {
  if (!FILINGS.some((filing) => filing.clave === clave)) rejectRequest(404, 'No encontramos esa obligación.')
  const { value } = findObligationState(state) ?? rejectRequest(400, 'Ese estado no existe.')
  filingStatesOf(company, demo).states.set(`${parseMonth(month)} ${clave}`, value)
}
