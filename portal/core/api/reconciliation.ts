import type { Cents } from '#locale/money.ts'
import type { BankAccountingViews, ReconciliationDecision } from './bankAccountingRecords.ts'
import type { BanksData } from './bankRecords.ts'
import { appliedIfSaved, del, get, patch, path, post, postReadOnly, withQuery } from './call.ts'
import type { CardSalesReconciliation, MatchAction, Reconcilers, SettlementMatch } from './cardReconciliationRecords.ts'
import type { Download, Fields, Id } from './commonRecords.ts'
import type { Query } from './path.ts'
import type { ControlCenterData, FeeContract, FeeSlaReport } from './periodCloseRecords.ts'
import { anyResponse, type ResponseCheck, responseWith, rows } from './responseChecks.ts'
import type { WriteOptions } from './write.ts'

/** A movement of the bank or of the books that has no match in its run. */
export type OpenItem = {
  corridaId: Id
  lado: string
  rowId: Id
  fecha: string
  concepto: string
  referencia: string
  importeCentavos: Cents
}

export type Adjustment = OpenItem & { cuentaBanco: string; cuentaContrapartida: string; glosa: string }
type RollForward = { corridaOrigenId: Id; corridaDestinoId: Id; periodoOrigen: string }
export type PreparedPeriod = {
  corridaId: Id
  periodo: string
  cuentaLabel: string
  partidasBancoCentavos: Cents
  partidasLibrosCentavos: Cents
}

/** For decisions that can safely be sent twice: the server rejects the second one, or it changes nothing. */
const SAFE_TO_REPEAT: WriteOptions = { idempotent: true }
const STATE_AFTER = { confirmar: 'confirmado', rechazar: 'rechazado', deshacer: 'auto' } as const

const fetchMatches = () => get(path`/reconcile/matches`, rows<SettlementMatch>)
const fetchFeeReport = ({ desde, hasta, plataforma }: { desde?: string; hasta?: string; plataforma?: string } = {}) =>
  get(
    withQuery(path`/reconcile/control/fee-sla`, { desde, hasta, plataforma }),
    responseWith<FeeSlaReport>({ contratos: 'rows', porPlataforma: 'rows', items: 'rows' }),
  )

export const reconciliationCalls = {
  reconcile: (from?: string, to?: string) =>
    get(
      from && to ? path`/reconcile?desde=${from}&hasta=${to}` : path`/reconcile`,
      responseWith<CardSalesReconciliation>({}),
    ),
  reconMatches: fetchMatches,
  decideMatch: (id: string, accion: MatchAction) =>
    patch(
      path`/reconcile/matches/${id}`,
      { accion },
      appliedIfSaved({ id, estado: STATE_AFTER[accion] }, fetchMatches),
    ),
  reconcilers: () => get(path`/reconcile/reconcilers`, responseWith<Reconcilers>({ conciliadores: 'rows' })),
  bankAccounting: <View extends keyof BankAccountingViews>(parameters: Query & { vista: View }, signal?: AbortSignal) =>
    get(
      withQuery(path`/reconcile/bank-accounting?`, parameters, 'defined'),
      // Each view returns another type of record, so the queries in `workspaces/reconciliation/` check the responses.
      anyResponse as ResponseCheck<BankAccountingViews[View]>,
      signal,
    ),
  decideBankAccounting: (decision: ReconciliationDecision) =>
    post(path`/reconcile/bank-accounting`, decision, SAFE_TO_REPEAT),

  reconcileControlCentro: (run: Id, kind = 'banco', cutOff?: string) =>
    get(
      withQuery(path`/reconcile/control/centro?corrida=${run}&tipo=${kind}`, { fecha_corte: cutOff }),
      responseWith<ControlCenterData>({ items: 'rows', aging: 'rows', porCausa: 'rows', auditoria: 'rows' }),
    ),
  reconcileControlExcepcion: (change: OpenItem & { causa?: string; estado?: string }) =>
    post(path`/reconcile/control/excepcion`, change, SAFE_TO_REPEAT),
  reconcileControlLote: (changes: Fields) => post(path`/reconcile/control/excepciones-lote`, changes),
  reconcileControlAjusteAsiento: (adjustment: Adjustment) =>
    post(path`/reconcile/control/ajuste-asiento`, adjustment, {
      response: responseWith<{ asiento: { numero: number } }>({ asiento: 'nonEmptyRecord' }),
    }),
  reconcileControlRollForward: (runs: RollForward) =>
    post(path`/reconcile/control/roll-forward`, runs, {
      response: responseWith<{ arrastradas: number }>({ arrastradas: 'number' }),
    }),
  reconcileControlPreparar: (period: PreparedPeriod) =>
    post(path`/reconcile/control/certificar/preparar`, period, SAFE_TO_REPEAT),
  reconcileControlAprobar: (corridaId: Id, notas?: string) =>
    post(path`/reconcile/control/certificar/aprobar`, { corridaId, notas }, SAFE_TO_REPEAT),
  reconcileControlReabrir: (corridaId: Id, motivo: string) =>
    post(path`/reconcile/control/certificar/reabrir`, { corridaId, motivo }, SAFE_TO_REPEAT),

  reconcileFeeSla: fetchFeeReport,
  reconcileGuardarContrato: (contract: FeeContract) =>
    post(
      path`/reconcile/control/contratos`,
      contract,
      appliedIfSaved({ ...contract, notas: undefined }, async () => (await fetchFeeReport()).contratos),
    ),
  reconcileEliminarContrato: (id: Id) => del(path`/reconcile/control/contratos/${id}`),

  counterparties: (parameters: Query, signal?: AbortSignal) =>
    get(withQuery(path`/reconcile/counterparties?`, parameters, 'notBlank'), anyResponse, signal),
  counterpartiesPending: (signal?: AbortSignal) => get(path`/reconcile/counterparties/pending`, anyResponse, signal),
  linkCounterparty: (link: Fields) => post(path`/reconcile/counterparties`, link),

  banks: (filters: Query = {}, signal?: AbortSignal) =>
    get(
      withQuery(path`/banks?`, filters),
      responseWith<BanksData>({ cuentas: 'rows', totales: 'rows', bancos: 'rows', movimientos: 'rows', dias: 'rows' }),
      signal,
    ),
  exportBanks: (filters: Query) =>
    postReadOnly(path`/banks/export`, filters, responseWith<Download>({ descarga: 'text' })),
}
