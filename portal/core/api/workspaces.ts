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
import type { SettlementDetailRecord, SettlementsWorkspaceData } from './settlementRecords.ts'
import type { TaxDailyRecord, TaxesWorkspaceData } from './taxRecords.ts'
import type { TreasuryProjectionData } from './treasuryRecords.ts'

/** A record as its platform knows it. */
type PlatformReference = { platform: string; ext_id: string; sociedad?: string | null }
type CurrentAccount = { tipo: string; id: Id; moneda?: string | null }

const filtered =
  <Reply>(endpoint: RequestPath, rule?: QueryRule) =>
  (filters: Query = {}, signal?: AbortSignal) =>
    get<Reply>(withQuery(endpoint, filters, rule), signal)

const detail =
  <Reply>(endpoint: RequestPath) =>
  ({ platform, ext_id, sociedad }: PlatformReference, signal?: AbortSignal) =>
    get<Reply>(withQuery(endpoint, { platform, ext_id, sociedad: sociedad || undefined }, 'defined'), signal)

export const workspaceCalls = {
  taxWorkspace: filtered<TaxesWorkspaceData>(path`/taxes/workspace?`, 'truthy'),
  taxDaily: filtered<TaxDailyRecord>(path`/taxes/daily?`, 'truthy'),
  settlementWorkspace: filtered<SettlementsWorkspaceData>(path`/settlements/workspace?`),
  salesWorkspace: filtered<SalesWorkspaceData>(path`/sales/workspace?`),
  promotionsWorkspace: filtered<PromotionsWorkspaceData>(path`/promotions/workspace?`),
  collectionsWorkspace: filtered<CollectionsWorkspaceData>(path`/collections/workspace?`),
  invoicesWorkspace: filtered<InvoicesWorkspaceData>(path`/invoices-workspace?`),
  currentAccountsWorkspace: filtered<CurrentAccountsWorkspaceData>(path`/current-accounts/workspace?`),
  profitabilityWorkspace: filtered<ProfitabilityWorkspaceData>(path`/profitability/workspace?`),
  crmWorkspace: filtered<CrmWorkspaceData>(path`/crm/workspace?`),
  pfWorkspace: filtered<PersonalFinanceWorkspaceData>(path`/personal-finance/workspace?`, 'truthy'),
  checksWorkspace: filtered<ChecksWorkspaceData>(path`/checks-workspace?`),
  investmentsWorkspace: filtered<InvestmentsWorkspaceData>(path`/investments-workspace?`),
  treasuryWorkspace: ({ horizonte, agrupar, plataforma, tipo_cambio }: Query, signal?: AbortSignal) =>
    get<{ caja: TreasuryProjectionData }>(
      withQuery(path`/treasury/workspace?`, { horizonte, agrupar, plataforma, tipo_cambio }, 'truthy'),
      signal,
    ),

  settlementDetail: detail<SettlementDetailRecord>(path`/settlements/detail`),
  salesDetail: detail<SaleDetailRecord>(path`/sales/detail`),
  checkDetail: detail<CheckDetailRecord>(path`/checks-workspace/detail`),
  invoiceDetail: detail<ReceivedBillDetail>(path`/invoices-workspace/detail`),
  currentAccountStatement: ({ tipo, id, moneda }: CurrentAccount, signal?: AbortSignal) =>
    get<AccountStatement>(
      withQuery(path`/current-accounts/statement`, { tipo, id, moneda: moneda || undefined }, 'defined'),
      signal,
    ),

  serviciosEmpresas: () => get<UtilityProvider[]>(path`/servicios/empresas`),
  serviciosResumen: () => get<UtilitySummary>(path`/servicios/resumen`),
  serviciosFacturas: filtered<UtilityBillList>(path`/servicios/facturas?`),
}
