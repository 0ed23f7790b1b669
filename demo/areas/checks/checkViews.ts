import type { CheckDetailRecord, CheckRecord } from '#core/api/checkRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { movementOf } from '../../company/money/calculations.ts'
import type { Check } from '../../company/trade/transactions.ts'
import { rejectRequest } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'

export const companyOfScope = ({ demo, session }: Scope) => companyOf(session.organization, demo)

/** Returns only checks in pesos, because the workspace shows no currency. */
export const checksOf = (scope: Scope) =>
  companyOfScope(scope).trade.checks.filter((check) => check.currency === 'ARS' && scope.matches(check))

const accountOfCheck = (scope: Scope, check: Check) =>
  companyOfScope(scope).money.accounts.find(({ id }) => id === check.account)
/** Returns the platform of the check's bank. Empty while the company has no bank. */
const bankPlatformOf = (scope: Scope, check: Check) => accountOfCheck(scope, check)?.platform ?? ''

function companyDetailsOf(scope: Scope, { company }: Check) {
  const name = scope.session.organization.companies.find(({ id }) => id === company)?.nombre
  return { name, taxId: companyOfScope(scope).trade.issuers.find((issuer) => issuer.company === company)?.taxId }
}

export function toCheckRecord(scope: Scope, check: Check): CheckRecord {
  const { due, counterparty } = check
  const [account, holder] = [accountOfCheck(scope, check), companyDetailsOf(scope, check)]
  const [issuer, payee] = check.direction === 'recibido' ? [counterparty, holder] : [holder, counterparty]
  return {
    platform: bankPlatformOf(scope, check),
    ext_id: check.id,
    numero: check.number,
    fecha: due,
    fecha_emision: check.date,
    plazo_dias: due ? daysBetween(check.date, due) : null,
    dias_para_vencer: due ? daysBetween(scope.today, due) : null,
    banco_nombre: account?.bank ?? 'Sin banco',
    cuenta: account?.number ?? null,
    banco_emisor: check.drawnOn,
    tipo: check.type,
    direccion: check.direction,
    estado_raw: check.status,
    estado_grupo: check.state,
    conciliado: movementOf(companyOfScope(scope), check) !== null,
    emitido_a: payee?.name ?? null,
    emitido_a_doc: payee?.taxId ?? null,
    emisor: issuer?.name ?? null,
    emisor_cuit: issuer?.taxId ?? null,
    concepto: check.concept,
    importe: centsToUnits(check.cents),
  }
}

/**
 * Returns the details of a check. The sample's banks report neither branch nor CMC7 line, and the account only for the
 * company's own checks.
 */
export function checkDetail(scope: Scope): CheckDetailRecord {
  const { platform = '', ext_id } = scope.filters
  const check = checksOf(scope).find((check) => check.id === ext_id && bankPlatformOf(scope, check) === platform)
  if (!check) return rejectRequest(404, 'No encontramos ese cheque.')
  const { emisor, cuenta, dias_para_vencer: _days, ...row } = toCheckRecord(scope, check)
  const isOwn = check.direction === 'emitido'
  const bounced = check.state === 'rechazado'
  return {
    ...row,
    emitido_a_doc_tipo: row.emitido_a_doc && 'CUIT',
    emisor_razon_social: emisor,
    emisor_cuenta: isOwn ? cuenta : null,
    sucursal: null,
    emisor_cbu: (isOwn && accountOfCheck(scope, check)?.cbu) || null,
    cmc7: null,
    motivo_pago: check.concept,
    fecha_deposito: isOwn ? null : check.bankedOn,
    fecha_conciliacion: movementOf(companyOfScope(scope), check)?.date ?? null,
    fecha_ult_modificacion: check.bankedOn ?? (bounced ? check.due : check.date),
    sociedad: companyDetailsOf(scope, check).name ?? null,
    observaciones: bounced && !isOwn && check.payment ? 'Se anuló el cobro hecho con este cheque.' : null,
  }
}
