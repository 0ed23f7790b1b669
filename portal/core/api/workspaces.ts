/*
 * Builds the read requests for the workspaces, the details of single records and the utility
 * bills. Two factories fix an endpoint and the check of its reply, and return a function that
 * takes the filters or the record's reference later. That function turns its argument into a query
 * with `withQuery` and passes the result to `get` with the check and an optional abort signal.
 * Calls that need other arguments or no query are written out in the object. Nothing here changes
 * data on purpose or keeps state between calls.
 */
import type {
  InvoicesWorkspaceData,
  ReceivedBillDetail,
  UtilityBillList,
  UtilityProvider,
  UtilitySummary,
} from './billRecords.ts'
import { get, path, withQuery } from './call.ts'
import type { SaleDetailRecord, SalesWorkspaceData } from './cardSaleRecords.ts'
import type { CheckDetailRecord, ChecksWorkspaceData } from './checkRecords.ts'
import type { CollectionsWorkspaceData } from './collectionRecords.ts'
import type { Id } from './commonRecords.ts'
import type { CrmWorkspaceData } from './crm.ts'
import type { AccountStatement, CurrentAccountsWorkspaceData } from './currentAccountRecords.ts'
import type { InvestmentsWorkspaceData } from './investmentRecords.ts'
import type { Query, QueryRule, RequestPath } from './path.ts'
import type { PersonalFinanceWorkspaceData } from './personalFinanceRecords.ts'
import type { ProfitabilityWorkspaceData } from './profitabilityRecords.ts'
import type { PromotionsWorkspaceData } from './promotionRecords.ts'
import { type ResponseCheck, responseWith, rows } from './responseChecks.ts'
import type { SettlementDetailRecord, SettlementsWorkspaceData } from './settlementRecords.ts'
import type { TaxDailyRecord, TaxesWorkspaceData } from './taxRecords.ts'
import type { TreasuryProjectionData } from './treasuryRecords.ts'

/** Identifies a record by its platform and by its id there. */
type PlatformReference = { platform: string; ext_id: string; sociedad?: string | null }
/**
 * `tipo` and `id` identify the account together. `moneda` may be null or missing, and the
 * statement call treats both alike.
 */
type CurrentAccount = { tipo: string; id: Id; moneda?: string | null }

/**
 * The first call happens once, when `workspaceCalls` is built; the second happens for each
 * request. `Reply` is inferred from `response`, so `taxDaily` yields a `TaxDailyRecord` without a
 * type at the call site. `filters` defaults to an empty object, which allows a call without
 * arguments. An omitted `rule` reaches `withQuery` as undefined, so entries that need `'truthy'`
 * must pass it themselves.
 */
const createFilteredCall =
  <Reply>(endpoint: RequestPath, response: ResponseCheck<Reply>, rule?: QueryRule) =>
  (filters: Query = {}, signal?: AbortSignal) =>
    get(withQuery(endpoint, filters, rule), response, signal)

/**
 * Picks three fields from the reference, so a caller can pass a whole row with these names and its
 * other fields stay out of the query. `sociedad || undefined` turns null into undefined, because
 * null would still be a defined value under the `'defined'` rule. For example, `{ platform: 'p',
 * ext_id: '7', sociedad: null }` gives the same query input as a reference without `sociedad`.
 */
const createDetailCall =
  <Reply>(endpoint: RequestPath, response: ResponseCheck<Reply>) =>
  ({ platform, ext_id, sociedad }: PlatformReference, signal?: AbortSignal) =>
    get(withQuery(endpoint, { platform, ext_id, sociedad: sociedad || undefined }, 'defined'), response, signal)

/**
 * The strings in a check describe the shape of a field at run time, while the type argument exists
 * only for the compiler. A new field therefore needs an entry in its record type and, if its shape
 * must be checked, another one here. Optional fields can stay out: `taxWorkspace` does not name
 * `bruto_por_plataforma`, which its type allows to be missing.
 */
export const workspaceCalls = {
  taxWorkspace: createFilteredCall(
    path`/taxes/workspace?`,
    responseWith<TaxesWorkspaceData>({
      periodo: 'record',
      resumen: 'record',
      filas: 'rows',
      por_sucursal: 'rows',
      por_tarjeta: 'rows',
      evolucion: 'rows',
      alertas: 'rows',
    }),
    'truthy',
  ),
  taxDaily: createFilteredCall(path`/taxes/daily?`, responseWith<TaxDailyRecord>({ dias: 'rows' }), 'truthy'),
  settlementWorkspace: createFilteredCall(
    path`/settlements/workspace?`,
    responseWith<SettlementsWorkspaceData>({
      resumen: 'record',
      por_plataforma: 'rows',
      por_dia: 'rows',
      evolucion: 'rows',
      filas: 'rows',
      alertas: 'rows',
      por_sucursal: 'rows',
      por_tarjeta: 'rows',
    }),
  ),
  salesWorkspace: createFilteredCall(
    path`/sales/workspace?`,
    responseWith<SalesWorkspaceData>({
      resumen: 'record',
      por_tarjeta: 'rows',
      por_plataforma: 'rows',
      evolucion: 'rows',
      alertas: 'rows',
      filas: 'rows',
      por_dia: 'rows',
      por_cuotas: 'rows',
      por_sucursal: 'rows',
    }),
  ),
  promotionsWorkspace: createFilteredCall(
    path`/promotions/workspace?`,
    responseWith<PromotionsWorkspaceData>({
      por_tarjeta: 'rows',
      por_plataforma: 'rows',
      por_campana: 'rows',
      evolucion: 'rows',
      alertas: 'rows',
      filas: 'rows',
      mix_cuotas: 'rows',
      por_plan: 'rows',
      por_sucursal: 'rows',
    }),
  ),
  collectionsWorkspace: createFilteredCall(
    path`/collections/workspace?`,
    responseWith<CollectionsWorkspaceData>({
      por_tarjeta: 'rows',
      evolucion: 'rows',
      filas: 'rows',
      alertas: 'rows',
      por_plataforma: 'rows',
      por_sucursal: 'rows',
    }),
  ),
  invoicesWorkspace: createFilteredCall(
    path`/invoices-workspace?`,
    responseWith<InvoicesWorkspaceData>({
      por_sucursal: 'rows',
      evolucion: 'rows',
      filas: 'rows',
      monedas: 'rows',
      alertas: 'rows',
      por_proveedor: 'rows',
    }),
  ),
  currentAccountsWorkspace: createFilteredCall(
    path`/current-accounts/workspace?`,
    responseWith<CurrentAccountsWorkspaceData>({ resumen: 'record', aging: 'record', filas: 'rows', monedas: 'list' }),
  ),
  profitabilityWorkspace: createFilteredCall(
    path`/profitability/workspace?`,
    responseWith<ProfitabilityWorkspaceData>({
      periodo: 'record',
      resumen: 'record',
      fuentes: 'record',
      cascada: 'rows',
      por_canal: 'rows',
      por_sucursal: 'rows',
      evolucion: 'rows',
    }),
  ),
  crmWorkspace: createFilteredCall(
    path`/crm/workspace?`,
    responseWith<CrmWorkspaceData>({
      moneda: 'text',
      kpis: 'record',
      stages: 'rows',
      byOwner: 'rows',
      monedas: 'list',
      owners: 'list',
      deals: 'rows',
      activities: 'rows',
    }),
  ),
  pfWorkspace: createFilteredCall(
    path`/personal-finance/workspace?`,
    responseWith<PersonalFinanceWorkspaceData>({
      mes: 'text',
      kpis: 'record',
      installmentPlans: 'rows',
      subscriptions: 'rows',
      accounts: 'rows',
      netWorthByCurrency: 'rows',
      monedas: 'list',
      movements: 'rows',
      categories: 'rows',
      installmentForecast: 'rows',
    }),
    'truthy',
  ),
  checksWorkspace: createFilteredCall(
    path`/checks-workspace?`,
    responseWith<ChecksWorkspaceData>({
      resumen: 'record',
      alertas: 'rows',
      filas: 'rows',
      por_banco: 'rows',
      por_estado: 'rows',
      por_mes: 'rows',
    }),
  ),
  investmentsWorkspace: createFilteredCall(
    path`/investments-workspace?`,
    responseWith<InvestmentsWorkspaceData>({
      monedas: 'rows',
      posiciones: 'rows',
      por_banco: 'rows',
      evolucion: 'rows',
      historial: 'rows',
    }),
  ),
  // Written out because it passes on only four filters: with `{ horizonte: 30, agrupar: 'semana',
  // pagina: 2 }`, `pagina` never reaches the query. A new filter must be added both to the
  // parameter and to the object given to `withQuery`. Unlike the filtered calls, it has no default
  // for its first argument. The projection is nested, so callers read `caja.tramos` and not
  // `tramos`.
  treasuryWorkspace: ({ horizonte, agrupar, plataforma, tipo_cambio }: Query, signal?: AbortSignal) =>
    get(
      withQuery(path`/treasury/workspace?`, { horizonte, agrupar, plataforma, tipo_cambio }, 'truthy'),
      responseWith<{ caja: TreasuryProjectionData }>({}),
      signal,
    ),

  settlementDetail: createDetailCall(
    path`/settlements/detail`,
    responseWith<SettlementDetailRecord>({ conceptos: 'rows', ventas: 'rows' }),
  ),
  salesDetail: createDetailCall(path`/sales/detail`, responseWith<SaleDetailRecord>({ hermanas: 'rows' })),
  checkDetail: createDetailCall(path`/checks-workspace/detail`, responseWith<CheckDetailRecord>({})),
  invoiceDetail: createDetailCall(
    path`/invoices-workspace/detail`,
    responseWith<ReceivedBillDetail>({ lineas: 'rows' }),
  ),
  // Does not use `createDetailCall`, because an account has no platform or `ext_id`. A null
  // `moneda` becomes undefined for the same reason as `sociedad` there.
  currentAccountStatement: ({ tipo, id, moneda }: CurrentAccount, signal?: AbortSignal) =>
    get(
      withQuery(path`/current-accounts/statement`, { tipo, id, moneda: moneda || undefined }, 'defined'),
      responseWith<AccountStatement>({ contraparte: 'record', abiertos: 'rows', movimientos: 'rows' }),
      signal,
    ),

  // Passes `rows` itself as the check, because the reply is a bare list of providers and not an
  // object with named fields.
  serviciosEmpresas: () => get(path`/servicios/empresas`, rows<UtilityProvider>),
  // Each of the four states is a single record, while `por_empresa` has a row per company. Like
  // the call above, it takes no filters and no signal, so a caller cannot abort it.
  serviciosResumen: () =>
    get(
      path`/servicios/resumen`,
      responseWith<UtilitySummary>({
        por_empresa: 'rows',
        vencidas: 'record',
        por_vencer: 'record',
        vigentes: 'record',
        sin_dato: 'record',
      }),
    ),
  serviciosFacturas: createFilteredCall(
    path`/servicios/facturas?`,
    responseWith<UtilityBillList>({ facturas: 'rows' }),
  ),
}
