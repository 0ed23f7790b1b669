import { del, patch, path, post, put } from './call.ts'
import type { Id } from './commonRecords.ts'

export type MovementForm = {
  kind: string
  date: string
  title: string
  category: string
  paymentMethod: string
  cardName?: string | null
  amountCents: number
  currency: string
  installmentsTotal?: number
  notes?: string
}

export type SubscriptionForm = {
  title: string
  category: string
  amountCents: number
  currency: string
  frequency: string
  billingDay: number
}

export type BudgetForm = { category: string; currency: string; limitCents: number }
export type AccountForm = { name: string; kind: string; balanceCents: number; currency: string }

export const personalFinanceCalls = {
  pfCreateMovement: (movement: MovementForm) => post(path`/personal-finance/movements`, movement),
  pfDeleteMovement: (id: Id) => del(path`/personal-finance/movements/${id}`),
  pfUpsertBudget: (budget: BudgetForm) => put(path`/personal-finance/budgets`, budget),
  pfCreateSubscription: (subscription: SubscriptionForm) => post(path`/personal-finance/subscriptions`, subscription),
  pfToggleSubscription: (id: Id, active: boolean) => patch(path`/personal-finance/subscriptions/${id}`, { active }),
  pfDeleteSubscription: (id: Id) => del(path`/personal-finance/subscriptions/${id}`),
  pfUpsertAccount: (account: AccountForm) => put(path`/personal-finance/accounts`, account),
  pfDeleteAccount: (id: Id) => del(path`/personal-finance/accounts/${id}`),
}
