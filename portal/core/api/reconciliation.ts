import type { Cents } from '#locale/money.ts'
import { type AnswerCheck, anyReply, replyWith, rows } from './answers.ts'
import type { BankAccountingViews, ReconciliationDecision } from './bankAccountingRecords.ts'
import type { BanksData } from './bankRecords.ts'
import { ask, del, get, patch, path, post, sets, withQuery } from './call.ts'
import type { CardSalesReconciliation, MatchAction, Reconcilers, SettlementMatch } from './cardReconciliationRecords.ts'
import type { Download, Fields, Id } from './commonRecords.ts'
import { mustBeAsShown } from './newest.ts'
import type { Query } from './path.ts'
import type { ControlCenterData, FeeContract, FeeSlaReport } from './periodCloseRecords.ts'
import type { Kind } from './write.ts'

/** A line of the bank or of the books that found no match in its run. */
export type OpenItem = {
  corridaId: Id
  lado: string
  rowId: Id
  fecha: string
  concepto: string
  referencia: string
  importeCentavos: Cents
}

type Adjustment = OpenItem & { cuentaBanco: string; cuentaContrapartida: string; glosa: string }
type RollForward = { corridaOrigenId: Id; corridaDestinoId: Id; periodoOrigen: string }
type PreparedPeriod = {
  corridaId: Id
  periodo: string
  cuentaLabel: string
  partidasBancoCentavos: Cents
  partidasLibrosCentavos: Cents
}

/** Such a decision names the record and how it was seen, so the server refuses the same again. */
const ONCE_ONLY: Kind = { keyed: true }
const STATE_AFTER = { confirmar: 'confirmado', rechazar: 'rechazado', deshacer: 'auto' } as const

const certifiedOf = ({ certificacion, ...centre }: ControlCenterData) => [
  centre.totalAbiertas,
  centre.importeAbiertoAbsCentavos,
  centre.totalResueltas,
  certificacion?.preparadoPor,
]

const matches = () => get(path`/reconcile/matches`, rows<SettlementMatch>)
const feeSla = ({ desde, hasta, plataforma }: { desde?: string; hasta?: string; plataforma?: string } = {}) =>
  get(
    withQuery(path`/reconcile/control/fee-sla`, { desde, hasta, plataforma }),
    replyWith<FeeSlaReport>({ contratos: 'rows', porPlataforma: 'rows', items: 'rows' }),
  )

export const reconciliationCalls = {
  reconcile: (from?: string, to?: string) =>
    get(
      from && to ? path`/reconcile?desde=${from}&hasta=${to}` : path`/reconcile`,
      replyWith<CardSalesReconciliation>({}),
    ),
  reconMatches: matches,
  decideMatch: (id: string, accion: MatchAction) =>
    patch(path`/reconcile/matches/${id}`, { accion }, sets({ id, estado: STATE_AFTER[accion] }, matches)),
  reconcilers: () => get(path`/reconcile/reconcilers`, replyWith<Reconcilers>({ conciliadores: 'rows' })),
  bankAccounting: <View extends keyof BankAccountingViews>(parameters: Query & { vista: View }, signal?: AbortSignal) =>
    get(
      withQuery(path`/reconcile/bank-accounting?`, parameters, 'defined'),
      // Each view is another record, and its query knows which.
      anyReply as AnswerCheck<BankAccountingViews[View]>,
      signal,
    ),
  decideBankAccounting: (decision: ReconciliationDecision) =>
    post(path`/reconcile/bank-accounting`, decision, ONCE_ONLY),

  reconcileControlCentro: (run: Id, kind = 'banco', cutOff?: string) =>
    get(
      withQuery(path`/reconcile/control/centro?corrida=${run}&tipo=${kind}`, { fecha_corte: cutOff }),
      replyWith<ControlCenterData>({ items: 'rows', aging: 'rows', porCausa: 'rows', auditoria: 'rows' }),
    ),
  reconcileControlExcepcion: (change: OpenItem & { causa?: string; estado?: string }) =>
    post(path`/reconcile/control/excepcion`, change, ONCE_ONLY),
  reconcileControlLote: (changes: Fields) => post(path`/reconcile/control/excepciones-lote`, changes),
  async reconcileControlAjusteAsiento(adjustment: Adjustment, kind: string) {
    // A colleague who goes through the same list may have posted it.
    const { items } = await reconciliationCalls.reconcileControlCentro(adjustment.corridaId, kind)
    const now = items.find(({ lado, rowId }) => lado === adjustment.lado && rowId === adjustment.rowId)
    mustBeAsShown(now && Boolean(now.ledgerEntryId), false)
    return post(path`/reconcile/control/ajuste-asiento`, adjustment, {
      answer: replyWith<{ asiento: { numero: number } }>({ asiento: 'made' }),
    })
  },
  reconcileControlRollForward: (runs: RollForward) =>
    post(path`/reconcile/control/roll-forward`, runs, {
      answer: replyWith<{ arrastradas: number }>({ arrastradas: 'number' }),
    }),
  reconcileControlPreparar: (period: PreparedPeriod) =>
    post(path`/reconcile/control/certificar/preparar`, period, ONCE_ONLY),
  async reconcileControlAprobar(corridaId: Id, kind: string, shown: ControlCenterData, notas?: string) {
    // A colleague may have solved items since, and prepared the period anew.
    const now = await reconciliationCalls.reconcileControlCentro(corridaId, kind)
    mustBeAsShown(certifiedOf(now), certifiedOf(shown))
    return post(path`/reconcile/control/certificar/aprobar`, { corridaId, notas }, ONCE_ONLY)
  },
  reconcileControlReabrir: (corridaId: Id, motivo: string) =>
    post(path`/reconcile/control/certificar/reabrir`, { corridaId, motivo }, ONCE_ONLY),

  reconcileFeeSla: feeSla,
  reconcileGuardarContrato: (contract: FeeContract) =>
    post(
      path`/reconcile/control/contratos`,
      contract,
      sets({ ...contract, notas: undefined }, async () => (await feeSla()).contratos),
    ),
  reconcileEliminarContrato: (id: Id) => del(path`/reconcile/control/contratos/${id}`),

  counterparties: (parameters: Query, signal?: AbortSignal) =>
    get(withQuery(path`/reconcile/counterparties?`, parameters, 'notBlank'), anyReply, signal),
  counterpartiesPending: (signal?: AbortSignal) => get(path`/reconcile/counterparties/pending`, anyReply, signal),
  linkCounterparty: (link: Fields) => post(path`/reconcile/counterparties`, link),

  banks: (filters: Query = {}, signal?: AbortSignal) =>
    get(
      withQuery(path`/banks?`, filters),
      replyWith<BanksData>({ cuentas: 'rows', totales: 'rows', bancos: 'rows', movimientos: 'rows', dias: 'rows' }),
      signal,
    ),
  exportBanks: (filters: Query) => ask(path`/banks/export`, filters, replyWith<Download>({ descarga: 'text' })),
}
