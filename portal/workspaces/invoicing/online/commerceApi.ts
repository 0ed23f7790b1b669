import type { AuthorizationPage } from '#core/api/commonRecords.ts'
import { createInvoicingRequest } from '#core/api/invoicing/invoicingRequest.ts'
import type { ApplicationAccess } from '#core/api/invoicing/setupRecords.ts'
import { path } from '#core/api/path.ts'
import { createRequestMethods } from '#core/api/requestMethods.ts'
import { anyRecord, createdRecord, responseWith } from '#core/api/responseChecks.ts'
import type { MarketplaceApp, MarketplaceOrderPage, MarketplacePolicy, MarketplaceStatus } from './records.ts'

const READ_LIMIT_MS = 30_000

const commerceRequest = createInvoicingRequest(path`/commerce`, READ_LIMIT_MS)
const { get, post, put, del, postReadOnly } = createRequestMethods(commerceRequest)

export const commerceApi = {
  status: () => get(path`/mercadolibre`, responseWith<MarketplaceStatus>({ accounts: 'rows' })),
  app: () => get(path`/mercadolibre/app`, responseWith<MarketplaceApp>({})),
  saveApp: (body: ApplicationAccess) => put(path`/mercadolibre/app`, body),
  start: () => postReadOnly(path`/mercadolibre/start`, {}, anyRecord<AuthorizationPage>),
  disconnect: (accountId: string) =>
    del(path`/accounts/${accountId}`, undefined, {
      wasApplied: async () => (await commerceApi.status()).accounts.every(({ id }) => id !== accountId),
    }),

  policy: (accountId: string) => get(path`/accounts/${accountId}/policy`, responseWith<MarketplacePolicy>({})),
  /**
   * Saving also renews the authorization to issue automatically, which the stored policy does not contain. So there is
   * no `wasApplied` check: the policy cannot show whether the save was done.
   */
  savePolicy: (accountId: string, body: MarketplacePolicy & { confirmed: boolean }) =>
    put(path`/accounts/${accountId}/policy`, body),

  orders: (accountId: string, page: number) =>
    get(path`/accounts/${accountId}/orders?page=${page}`, responseWith<MarketplaceOrderPage>({ items: 'rows' })),
  mapProduct: (accountId: string, body: { key: string; productId: string }) =>
    put(path`/accounts/${accountId}/products`, body),
  /**
   * Creates the draft of an order, which can have only one. If the draft exists, `confirmed` replaces it and discards
   * edits to its lines.
   */
  prepare: (accountId: string, orderId: string, confirmed: boolean) =>
    post(
      path`/accounts/${accountId}/orders/${orderId}/prepare`,
      { confirmed },
      { idempotent: true, response: createdRecord<{ id: string }> },
    ),
}
