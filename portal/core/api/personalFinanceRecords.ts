import type { Cents } from '#locale/money.ts'

export type PersonalPaymentMethod = 'efectivo' | 'debito' | 'credito' | 'transferencia' | 'billetera'
export type PersonalAccountKind = 'banco' | 'billetera' | 'efectivo' | 'inversion' | 'deuda'
export type PersonalSubscriptionFrequency = 'mensual' | 'anual' | 'semanal'

export type PersonalFinanceKpis = {
  incomeCents: Cents
  expenseCents: Cents
  balanceCents: Cents
  savingsRatePct: number | null
  cardMonthCents: Cents
  subscriptionsMonthlyCents: Cents
}

/** An income or an expense, with the part of it that falls in one month. */
export type PersonalMovement = {
  id: string
  date: string
  kind: 'income' | 'expense'
  title: string
  category: string
  paymentMethod: PersonalPaymentMethod
  installmentNumber: number
  installmentsTotal: number
  cardName: string
  currency: string
  /** Always positive. For a purchase in installments, only this month's installment. */
  monthImpactCents: Cents
}

export type PersonalCategoryBudget = {
  category: string
  movements: number
  spentCents: Cents
  limitCents: Cents | null
  pctUsed: number | null
}

/** `mes` is a text to show, not a key. */
export type InstallmentForecastMonth = { mes: string; totalCents: Cents }

export type PersonalInstallmentPlan = {
  id: string
  title: string
  category: string
  lastInstallmentMonth: string
  cardName: string
  currentInstallment: number
  installmentsTotal: number
  installmentCents: Cents
  remainingCents: Cents
  currency: string
}

export type PersonalSubscription = {
  id: string
  title: string
  category: string
  amountCents: Cents
  currency: string
  frequency: PersonalSubscriptionFrequency
  billingDay: number
  active: boolean
  paymentMethod?: PersonalPaymentMethod
}

export type PersonalAccount = {
  id: string
  name: string
  kind: PersonalAccountKind
  balanceCents: Cents
  currency: string
}

export type PersonalNetWorth = { currency: string; netCents: Cents; assetsCents: Cents; debtsCents: Cents }

/** The data of one month in one currency. Only subscriptions, accounts and net worth come in all currencies. */
export type PersonalFinanceWorkspaceData = {
  mes: string
  moneda: string
  canEdit?: boolean
  hoy: string
  monedas: string[]
  kpis: PersonalFinanceKpis
  movements: PersonalMovement[]
  categories: PersonalCategoryBudget[]
  installmentForecast: InstallmentForecastMonth[]
  installmentPlans: PersonalInstallmentPlan[]
  subscriptions: PersonalSubscription[]
  accounts: PersonalAccount[]
  netWorthByCurrency: PersonalNetWorth[]
}
