import { del, get, patch, path, post } from './call.ts'
import type { Fields, Id } from './commonRecords.ts'

export type CrmStage = 'lead' | 'qualified' | 'proposal' | 'negotiation' | 'won' | 'lost'

export type DealForm = Fields & {
  title: string
  customerId: Id | null
  customerName: string
  stage: CrmStage
  amountCents: number
  currency: string
}

export type ActivityForm = {
  kind: string
  title: string
  body: string
  customerId: Id | null
  dealId: Id | null
  dueDate: string | null
  owner: string
}

export const crmCalls = {
  crmCustomer360: (id: Id, signal?: AbortSignal) => get(path`/crm/customers/${id}/timeline`, signal),
  crmCreateDeal: (deal: DealForm) => post(path`/crm/deals`, deal),
  crmUpdateDeal: (id: Id, change: Partial<DealForm>) => patch(path`/crm/deals/${id}`, change),
  crmArchiveDeal: (id: Id) => del(path`/crm/deals/${id}`),
  crmCreateActivity: (activity: ActivityForm) => post(path`/crm/activities`, activity),
  crmUpdateActivity: (id: Id, change: Partial<ActivityForm> & { done?: boolean }) =>
    patch(path`/crm/activities/${id}`, change),
  crmDeleteActivity: (id: Id) => del(path`/crm/activities/${id}`),
}
