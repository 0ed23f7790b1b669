import { type AnswerCheck, replyWith } from '#core/api/answers.ts'
import type { AuthorizationPage } from '#core/api/commonRecords.ts'
import { madeRecord } from '#core/api/invoicing/call.ts'
import { requestsBelow } from '#core/api/invoicing/invoicingRequest.ts'
import type { ApplicationAccess } from '#core/api/invoicing/setupRecords.ts'
import { path, type RequestPath } from '#core/api/path.ts'
import type { MarketplaceApp, MarketplaceOrderPage, MarketplacePolicy, MarketplaceStatus } from './records.ts'

const READ_LIMIT_MS = 30_000

const commerceRequest = requestsBelow(path`/commerce`, READ_LIMIT_MS)
const get = <Reply>(below: RequestPath, answer: AnswerCheck<Reply>) => commerceRequest<Reply>(below, { answer })

export const commerceApi = {
  status: () => get(path`/mercadolibre`, replyWith<MarketplaceStatus>({ accounts: 'rows' })),
  app: () => get(path`/mercadolibre/app`, replyWith<MarketplaceApp>({})),
  saveApp: (body: ApplicationAccess) => commerceRequest(path`/mercadolibre/app`, { method: 'PUT', body }),
  start: () => commerceRequest<AuthorizationPage>(path`/mercadolibre/start`, { method: 'POST', body: {}, reads: true }),
  disconnect: (accountId: string) =>
    commerceRequest(path`/accounts/${accountId}`, {
      method: 'DELETE',
      seen: async () => (await commerceApi.status()).accounts.every(({ id }) => id !== accountId),
    }),

  policy: (accountId: string) => get(path`/accounts/${accountId}/policy`, replyWith<MarketplacePolicy>({})),
  /** Each save authorises the emission anew, so the stored policy does not tell whether this one was done. */
  savePolicy: (accountId: string, body: MarketplacePolicy & { confirmed: boolean }) =>
    commerceRequest(path`/accounts/${accountId}/policy`, { method: 'PUT', body }),

  orders: (accountId: string, page: number) =>
    get(path`/accounts/${accountId}/orders?page=${page}`, replyWith<MarketplaceOrderPage>({ items: 'rows' })),
  mapProduct: (accountId: string, body: { key: string; productId: string }) =>
    commerceRequest(path`/accounts/${accountId}/products`, { method: 'PUT', body }),
  /** An order has one draft. With `confirmed` it is made anew, and what was edited in its lines is lost. */
  prepare: (accountId: string, orderId: string, confirmed: boolean) =>
    commerceRequest<{ id: string }>(path`/accounts/${accountId}/orders/${orderId}/prepare`, {
      method: 'POST',
      body: { confirmed },
      keyed: true,
      answer: madeRecord,
    }),
}
