// The rules as the user sees them, and their approval. Once they are approved, all their matches with equal amounts can
// be confirmed at once.
import { hasPermission } from '#core/access.ts'
import type { RuleApproval } from '#core/api/bankAccountingRecords.ts'
import type { MovementSource } from '../../company/money/records.ts'
import { rejectRequest } from '../../demo.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { requireCurrentVersion } from '../../routes/writes.ts'
import { differenceBetweenSides, type OpenRun } from './openRun.ts'

/**
 * Sent with the approval view and compared again in `approveRules`, so that an approval applies to
 * the version that the user saw.
 */
const RULES = { version: 1 }
const EXACT = 'Si los importes no son iguales al centavo, el cruce queda para que lo revises.'

/**
 * `of` lists the source kinds whose groups belong to the rule. Without it, the rule takes every
 * automatic group.
 */
type Rule = { clave: string; titulo: string; detalle: string; condiciones: string[]; of?: MovementSource['kind'][] }

/**
 * These rules only describe the groups and sort them; `updateGroups` makes the matches, by shared
 * source. The texts must therefore follow that code: the 45 days for checks repeat
 * `OPEN_CHECK_DAYS`. Each kind appears in one rule, so no group is listed twice.
 */
const BANK_RULES: Rule[] = [
  {
    clave: 'tarjetas',
    titulo: 'Liquidaciones de tarjetas',
    detalle: 'Une cada acreditación de un procesador con el asiento de su liquidación.',
    condiciones: ['El banco y el asiento nombran la misma liquidación.', EXACT],
    of: ['settlement'],
  },
  {
    clave: 'cobros',
    titulo: 'Cobros de facturas',
    detalle: 'Une la transferencia de un cliente con el cobro registrado en su factura.',
    condiciones: ['La transferencia está vinculada a ese cobro.', 'Las retenciones no entran en el importe.', EXACT],
    of: ['payment'],
  },
  {
    clave: 'pagos',
    titulo: 'Pagos a proveedores y servicios',
    detalle: 'Une cada débito con el pago de una orden de compra o de una factura de servicios.',
    condiciones: ['El débito corresponde a un pago registrado.', EXACT],
    of: ['supplierPayment', 'bill'],
  },
  {
    clave: 'cheques',
    titulo: 'Cheques',
    detalle:
      'Une un cheque cobrado o debitado con su asiento.\nLos de las últimas semanas quedan para conciliar a mano.',
    condiciones: ['Es el mismo cheque en ambos lados.', 'Pasaron más de 45 días desde su fecha.', EXACT],
    of: ['check'],
  },
  {
    clave: 'banco',
    titulo: 'Sueldos, impuestos y gastos del banco',
    detalle: 'Une lo que solo informa el extracto con el asiento que se hizo a partir de él.',
    condiciones: ['El asiento se generó desde ese movimiento del extracto.', EXACT],
    of: ['wage', 'vat', 'charge', 'sweep'],
  },
]

const SALES_RULE: Rule = {
  clave: 'facturas',
  titulo: 'Cobros con su factura',
  detalle: 'Une una factura y sus notas con todos los cobros que recibió.',
  condiciones: ['Cada cobro está imputado a esa factura.', 'Los cobros anulados no cuentan.', EXACT],
}

const automaticGroups = ({ ledger }: OpenRun) => [...ledger.groups.values()].filter(({ manual }) => !manual)

/** Returns each rule with the groups that it made, oldest first. */
export function rulesOf(open: OpenRun) {
  const groups = automaticGroups(open)
  // The first member's source decides the rule for the whole group, which works because automatic
  // groups are built from lines with the same source. `of` is left out of the result.
  return (open.run.account ? BANK_RULES : [SALES_RULE]).map(({ of, ...rule }) => ({
    ...rule,
    groups: groups.filter(({ members }) => !of || of.some((kind) => kind === members[0]?.source?.kind)),
  }))
}

/**
 * Groups with a difference stay out and need a decision of their own. With `sign` −1, 500 in the
 * bank and −500 in the books give 500 − (−1 × −500) = 0, so that group qualifies.
 */
const confirmableGroups = (open: OpenRun) =>
  open.ledger.rulesApproved
    ? automaticGroups(open).filter(({ confirmed, members }) => !confirmed && !differenceBetweenSides(open.run, members))
    : []

/**
 * `confirmables` and `lote_revision` describe the batch on offer. `confirmAutomaticGroups` expects
 * both back, as `cantidad` and `lote_revision`.
 */
export function approvalView(open: OpenRun): RuleApproval {
  const { rulesApproved, revision } = open.ledger
  return {
    ...RULES,
    habilitada: rulesApproved,
    pendiente: !rulesApproved,
    puede_aprobar: !rulesApproved && hasPermission(open.scope.session.user.access, 'aprobar_datos'),
    motivo: rulesApproved ? null : 'Hasta que se aprueben, las coincidencias se confirman de a una.',
    confirmables: open.mayDecide ? confirmableGroups(open).length : 0,
    lote_revision: `${revision}`,
  }
}

export function approveRules({ ledger, scope }: OpenRun, body: Record<string, unknown>) {
  requirePermission(scope.session, 'aprobar_datos')
  requireCurrentVersion(RULES, body.version)
  if (ledger.rulesApproved) rejectRequest(409, 'Estas reglas ya estaban aprobadas.')
  // The ledger is kept between requests, so the approval lasts. It confirms nothing by itself, but
  // from now on `confirmableGroups` can return groups.
  ledger.rulesApproved = true
}

export function confirmAutomaticGroups(open: OpenRun, body: Record<string, unknown>) {
  const batch = confirmableGroups(open)
  requireCurrentVersion({ version: open.ledger.revision }, body.lote_revision)
  // The count catches changes that leave the ledger's revision as it was: if 3 groups were on
  // offer and one has been confirmed since, the batch has 2 and is refused.
  if (!batch.length || batch.length !== body.cantidad) rejectRequest(409, 'El lote cambió. Actualizá la vista.')
  // The higher version makes decisions based on the unconfirmed group outdated.
  for (const group of batch) Object.assign(group, { confirmed: true, version: group.version + 1 })
}
