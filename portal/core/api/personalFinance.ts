import type { Cents } from '#locale/money.ts'
import { appliedIfRemoved, appliedIfSaved, del, patch, path, post, put } from './call.ts'
import type { Id } from './commonRecords.ts'
import type { PersonalFinanceWorkspaceData, PersonalSubscription } from './personalFinanceRecords.ts'
import { workspaceCalls } from './workspaces.ts'

export type MovementForm = {
  kind: string
  date: string
  title: string
  category: string
  paymentMethod: string
  cardName?: string | null
  amountCents: Cents
  currency: string
  installmentsTotal?: number
  notes?: string
}

export type SubscriptionForm = {
  title: string
  category: string
  amountCents: Cents
  currency: string
  frequency: string
  billingDay: number
}

export type BudgetForm = { category: string; currency: string; limitCents: Cents }
export type AccountForm = { name: string; kind: string; balanceCents: Cents; currency: string }

const fetchAccounts = async () => (await workspaceCalls.pfWorkspace()).accounts
const fetchSubscriptions = async () => (await workspaceCalls.pfWorkspace()).subscriptions

export const personalFinanceCalls = {
  pfCreateMovement: (movement: MovementForm) => post(path`/personal-finance/movements`, movement),
  /** Deletes a movement. `mes` and `moneda` are those of the list in which it is shown. */
  pfDeleteMovement: (id: Id, { mes, moneda }: Pick<PersonalFinanceWorkspaceData, 'mes' | 'moneda'>) =>
    del(
      path`/personal-finance/movements/${id}`,
      undefined,
      appliedIfRemoved(id, async () => (await workspaceCalls.pfWorkspace({ mes, moneda })).movements),
    ),
  pfUpsertBudget: (budget: BudgetForm) =>
    put(path`/personal-finance/budgets`, budget, {
      async wasApplied() {
        const { categories } = await workspaceCalls.pfWorkspace({ moneda: budget.currency })
        const stored = categories.find(({ category }) => category === budget.category)?.limitCents
        return (stored ?? 0) === budget.limitCents
      },
    }),
  pfCreateSubscription: (subscription: SubscriptionForm) => post(path`/personal-finance/subscriptions`, subscription),
  pfToggleSubscription: (id: string, active: boolean) =>
    patch(
      path`/personal-finance/subscriptions/${id}`,
      { active },
      appliedIfSaved<PersonalSubscription>({ id, active }, fetchSubscriptions),
    ),
  pfDeleteSubscription: (id: Id) =>
    del(path`/personal-finance/subscriptions/${id}`, undefined, appliedIfRemoved(id, fetchSubscriptions)),
  pfUpsertAccount: (account: AccountForm) =>
    put(path`/personal-finance/accounts`, account, appliedIfSaved<AccountForm>(account, fetchAccounts)),
  pfDeleteAccount: (id: Id) =>
    del(path`/personal-finance/accounts/${id}`, undefined, appliedIfRemoved(id, fetchAccounts)),
}
