import { asText } from '#base/values.ts'
import { formatDate } from '#locale/formatDates.ts'
import { extractDigits, isTaxId } from '../../../company/identifiers.ts'
import { copyPartyIntoIssuedInvoices } from '../../../company/trade/actions/invoices.ts'
import { requireValidDay } from '../../../company/trade/actions/validation.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import type { Issuer } from '../../../company/trade/records.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { rejectRequest } from '../../../demo.ts'
import { requireInteger } from '../../../routes/requestValues.ts'
import type { InvoicingContext } from '../invoicingContext.ts'
import { formatTaxId } from '../taxpayers.ts'
import { issuerView } from '../views.ts'
import { arcaAccessOf, storeAccessCheck, verifyArcaAccess } from './access.ts'
import { parseIssuerMode, pointsOfSaleOf } from './registry.ts'

type Sent = Record<string, unknown>

const TAX_CONDITIONS = ['registered', 'monotax', 'exempt'] as const
const DETAILS = [
  'phone',
  'iibb',
  'startDate',
  'startDateOmission',
  'cbu',
  'paymentBank',
  'paymentAlias',
  'paymentAccount',
  'restrictionDate',
]

export const parseCuit = (sent: unknown) =>
  isTaxId(extractDigits(sent))
    ? extractDigits(sent)
    : rejectRequest(400, 'El CUIT no es válido. Revisá sus once dígitos.')

function parseIssuer({ trade }: InvoicingContext, sent: Sent, stored?: Issuer) {
  const text = (name: string) => asText(sent[name]).trim()
  const [taxId, mode, pointOfSale] = [
    formatTaxId(parseCuit(sent.cuit)),
    parseIssuerMode(sent.mode),
    Number(sent.pointOfSale),
  ]
  requireInteger(pointOfSale, 1, 99_999, 'Indicá un punto de venta entre 1 y 99999.')
  const hasSamePointOfSale = (issuer: Issuer) =>
    issuer.taxId === taxId && issuer.mode === mode && issuer.pointOfSale === pointOfSale
  if (trade.issuers.some((issuer) => issuer !== stored && hasSamePointOfSale(issuer))) {
    rejectRequest(409, 'Esa empresa ya está registrada con ese punto de venta.')
  }
  for (const day of [text('startDate'), text('restrictionDate')]) if (day) requireValidDay(day)
  if (text('cbu') && !/^\d{22}$/.test(text('cbu'))) rejectRequest(400, 'El CBU tiene 22 dígitos.')
  return {
    taxId,
    mode,
    pointOfSale,
    address: text('address'),
    city: text('city'),
    province: text('province'),
    postalCode: text('postalCode'),
    email: text('email'),
    name: text('name') || rejectRequest(400, 'Escribí la razón social.'),
    taxCondition:
      TAX_CONDITIONS.find((condition) => condition === sent.taxCondition) ??
      rejectRequest(400, 'Elegí la condición frente al IVA.'),
    details: {
      ...Object.fromEntries(DETAILS.map((name) => [name, text(name) || undefined])),
      connectionType: sent.connectionType === 'delegation' ? 'delegation' : 'certificate',
      enabled: sent.enabled === true,
      connected: Boolean(stored && issuerView(stored).connected),
    },
  }
}

const listedPointsOfSale = ({ taxId }: Issuer) => pointsOfSaleOf(extractDigits(taxId)).map(({ number }) => number)

/** Returns the id of the company with this CUIT, and adds the company if it is new. Each one has its own books. */
function findOrAddCompany(
  { company, trade, session }: InvoicingContext,
  { taxId, name }: Pick<Issuer, 'taxId' | 'name'>,
) {
  const existing = trade.issuers.find((issuer) => issuer.taxId === taxId)
  if (existing) return existing.company
  const { companies, id } = company.organization
  // Give the first company the organization's own id, under which the earlier records are stored.
  const isFirst = !trade.issuers.length
  const added = { id: isFirst ? id : nextId('empresa', companies), nombre: name }
  if (isFirst) companies[0] = added
  else companies.push(added)
  // Switch the session to the new company, because the next steps of the registration search only the chosen company.
  if (session.company) session.company = added.id
  return added.id
}

export function registerIssuer(context: InvoicingContext, sent: Sent): Issuer {
  const { company, trade } = context
  const fields = parseIssuer(context, sent)
  const issuer = { id: nextId('emi', trade.issuers), company: findOrAddCompany(context, fields), ...fields }
  trade.issuers.push(issuer)
  arcaAccessOf(issuer, company.demo).pointsOfSale = listedPointsOfSale(issuer)
  return issuer
}

export function saveIssuer(context: InvoicingContext, sent: Sent): Issuer {
  const { company } = context
  const { demo } = company
  const issuer = context.issuer(sent.id)
  const [before, access] = [issuerView(issuer), arcaAccessOf(issuer, demo)]
  const fields = parseIssuer(context, sent, issuer)
  copyPartyIntoIssuedInvoices(company, issuer)
  const companyWithSameName = company.organization.companies.find(
    ({ id, nombre }) => id === issuer.company && nombre === issuer.name,
  )
  const now = issuerView(Object.assign(issuer, fields))
  if (companyWithSameName) companyWithSameName.nombre = issuer.name
  const changed = (name: keyof typeof now) => now[name] !== before[name]
  if (changed('cuit')) access.pointsOfSale = listedPointsOfSale(issuer)
  // A certificate and a CAEA are valid for one taxpayer in one environment.
  const isAnother = changed('cuit') || changed('mode')
  if (isAnother) Object.assign(access, { certificate: undefined, requestCuit: undefined, codes: [] })
  if (isAnother || changed('pointOfSale') || changed('connectionType')) storeAccessCheck(demo, issuer)
  else if (changed('enabled') && now.connected) verifyArcaAccess(demo, issuer)
  return issuer
}

export function requireIssuableInvoice({ issuer, date }: Invoice) {
  const { connected, enabled, restrictionDate } = issuerView(issuer)
  if (!connected)
    rejectRequest(409, 'Antes de emitir, comprobá la conexión de esta empresa con ARCA, en Configuración.')
  if (!enabled) rejectRequest(409, 'Antes de emitir, marcá «Habilitar emisión para esta empresa», en Configuración.')
  if (restrictionDate && date < restrictionDate) {
    rejectRequest(409, `Esta empresa no admite comprobantes anteriores al ${formatDate(restrictionDate)}.`)
  }
}
