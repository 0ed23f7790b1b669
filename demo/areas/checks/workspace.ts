import type { CheckAlert, CheckRecord, ChecksSummary, ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { groupAndSortByKey } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { factFromCheck } from '../../figures/facts.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { requireAllStores } from '../../routes/requirePermission.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { sumInUnits } from '../../routes/units.ts'
import { percent } from '../cardSales/figures.ts'
import { dueAgenda } from '../treasury/dueDates.ts'
import { checksOf, companyOfScope, toCheckRecord } from './checkViews.ts'

type CheckFilter = (check: CheckRecord) => boolean

const PAGE_SIZE = 50

const createStateGroupFilter = (group: string) => (check: CheckRecord) => check.estado_grupo === group
const isOpen: CheckFilter = ({ estado_grupo: group }) => group === 'activo' || group === 'pendiente'
const createOpenAndDueFilter = (first: number, last: number) => (check: CheckRecord) =>
  isOpen(check) && check.dias_para_vencer !== null && first <= check.dias_para_vencer && check.dias_para_vencer <= last

const STATUSES = {
  todos: () => true,
  activos: createStateGroupFilter('activo'),
  pendientes: createStateGroupFilter('pendiente'),
  pagados: createStateGroupFilter('pagado'),
  rechazados: createStateGroupFilter('rechazado'),
  por_vencer: createOpenAndDueFilter(0, 7),
  vencidos: createOpenAndDueFilter(-Infinity, -1),
} satisfies Record<string, CheckFilter>
const TYPES = {
  todos: () => true,
  CPD: ({ tipo }) => tipo === 'CPD',
  CC: ({ tipo }) => tipo === 'CC',
} satisfies Record<string, CheckFilter>
const DIRECTIONS = {
  todos: () => true,
  recibidos: ({ direccion }) => direccion === 'recibido',
  emitidos: ({ direccion }) => direccion === 'emitido',
} satisfies Record<string, CheckFilter>

const LIST_OPTIONS = {
  size: PAGE_SIZE,
  search: (check: CheckRecord) => [
    check.numero ?? check.ext_id,
    check.concepto,
    check.emisor,
    check.emisor_cuit,
    check.emitido_a,
    check.emitido_a_doc,
  ],
  sorts: {
    fecha: (check: CheckRecord) => check.fecha,
    banco: (check: CheckRecord) => check.banco_nombre,
    estado: (check: CheckRecord) => check.estado_raw,
    importe: (check: CheckRecord) => check.importe,
  },
}

const findFilter = (tests: Record<string, CheckFilter>, name: string | undefined) =>
  Object.entries(tests).find(([each]) => each === (name || 'todos'))?.[1] ?? rejectRequest(400, 'Ese filtro no existe.')

/** Returns the total of the checks. Null if there are none, or if none of them has an amount. */
const sumAmounts = (checks: CheckRecord[], test: CheckFilter = STATUSES.todos) => {
  const cents = checks.filter(test).map(({ importe }) => (importe === null ? null : Math.round(importe * 100)))
  return cents.length ? sumInUnits(cents) : null
}

function checksSummary(checks: CheckRecord[]): ChecksSummary {
  const count = (test: CheckFilter, among = checks) => among.filter(test).length
  // The counts by direction and type include only active checks.
  const active = checks.filter(STATUSES.activos)
  return {
    total_n: checks.length,
    activos_n: active.length,
    recibidos_n: count(DIRECTIONS.recibidos, active),
    emitidos_n: count(DIRECTIONS.emitidos, active),
    cpd_n: count(TYPES.CPD, active),
    cc_n: count(TYPES.CC, active),
    vencen_7d_n: count(STATUSES.por_vencer),
    vencen_hoy_n: count(createOpenAndDueFilter(0, 0)),
    vencidos_sin_pagar_n: count(STATUSES.vencidos),
    pendientes_n: count(STATUSES.pendientes),
    pagados_n: count(STATUSES.pagados),
    rechazados_n: count(STATUSES.rechazados),
    activos_importe: sumAmounts(checks, STATUSES.activos),
    vencen_7d_importe: sumAmounts(checks, STATUSES.por_vencer),
    pendientes_importe: sumAmounts(checks, STATUSES.pendientes),
    rechazados_importe: sumAmounts(checks, STATUSES.rechazados),
  }
}

const ALERTS = [
  ['rechazados', 'bad', 'cheque rechazado', 'cheques rechazados', 'que el banco no pagó.'],
  [
    'vencidos',
    'warn',
    'cheque vencido sin pagar',
    'cheques vencidos sin pagar',
    'que todavía no pasaron por el banco.',
  ],
] as const

const alertsAboutChecks = (checks: CheckRecord[]) =>
  ALERTS.flatMap(([tipo, severidad, one, several, what]): CheckAlert[] => {
    const own = checks.filter(STATUSES[tipo])
    const titulo = `${own.length} ${own.length === 1 ? one : several}`
    const detalle = `${formatMoney(sumAmounts(own), 'ARS', 'Importes sin informar')} ${what}`
    return own.length ? [{ tipo, severidad, titulo, detalle, filtro_estado: tipo }] : []
  })

/** Whether the check was in the portfolio on any day of the period, even if it falls due later. */
const wasHeldInPeriod = ({ period }: Scope, check: CheckRecord) =>
  !period || ((check.fecha_emision ?? '') <= period.hasta && (isOpen(check) || (check.fecha ?? '') >= period.desde))

/**
 * Returns the data of the checks workspace. Filters such as the status apply only to the list's rows, so that the
 * filter buttons still show the counts of all checks. The agenda ignores the period.
 */
export function checksWorkspace(scope: Scope): ChecksWorkspaceData {
  requireAllStores(scope.session, 'Los cheques')
  const { estado, estado_raw, tipo, direccion } = scope.filters
  const tests = [findFilter(STATUSES, estado), findFilter(TYPES, tipo), findFilter(DIRECTIONS, direccion)]
  const records = checksOf(scope)
  const all = records.map((check) => toCheckRecord(scope, check)).filter((check) => wasHeldInPeriod(scope, check))
  const chosen = all.filter(
    (check) => tests.every((test) => test(check)) && (!estado_raw || check.estado_raw === estado_raw),
  )
  const { rows, page, total, limit } = pageOf(chosen, { orden: 'fecha', ...scope.filters }, LIST_OPTIONS)
  const agenda = dueAgenda(
    scope,
    records
      .filter(({ state, direction }) => state !== 'rechazado' && direction === 'emitido')
      .map((check) => factFromCheck(check, companyOfScope(scope))),
  )

  /** Groups the checks, largest total first. */
  const groupChecks = (keyOf: (check: CheckRecord) => string) =>
    groupAndSortByKey(all, keyOf).sort(([, a], [, b]) => (sumAmounts(b) ?? 0) - (sumAmounts(a) ?? 0))
  const countAndShare = (own: CheckRecord[]) => ({
    cantidad: own.length,
    pct_participacion: sumAmounts(own) === null ? null : percent(sumAmounts(own) ?? 0, sumAmounts(all) ?? 0),
  })
  const perStateGroup = <Sum>(sum: (test: CheckFilter) => Sum) => ({
    activos: sum(STATUSES.activos),
    pendientes: sum(STATUSES.pendientes),
    pagados: sum(STATUSES.pagados),
    rechazados: sum(STATUSES.rechazados),
    total: sum(STATUSES.todos),
  })
  const dated = all.filter(({ fecha }) => fecha)

  return {
    hoy: scope.today,
    mes_agenda: agenda.mes,
    agenda,
    resumen: checksSummary(all),
    alertas: alertsAboutChecks(all),
    filas: rows,
    pagina: page,
    limite: limit,
    total_filas: total,
    por_banco: groupChecks(({ platform }) => platform).map(([clave, own]) => ({
      clave,
      nombre: own[0]?.banco_nombre ?? clave,
      vencen_7d: sumAmounts(own, STATUSES.por_vencer),
      ...perStateGroup((test) => sumAmounts(own, test)),
      ...countAndShare(own),
    })),
    por_estado: groupChecks((check) => check.estado_raw).map(([clave, own]) => ({
      clave,
      grupo: own[0]?.estado_grupo ?? '',
      importe: sumAmounts(own),
      ...countAndShare(own),
    })),
    por_mes: groupAndSortByKey(dated, ({ fecha }) => monthOf(fecha ?? '')).map(([mes, own]) => ({
      mes,
      cantidad: own.length,
      ...perStateGroup((test) => sumAmounts(own, test) ?? 0),
    })),
  }
}
