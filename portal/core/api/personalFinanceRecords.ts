export type PersonalPaymentMethod = 'efectivo' | 'debito' | 'credito' | 'transferencia' | 'billetera'
export type PersonalAccountKind = 'banco' | 'billetera' | 'efectivo' | 'inversion' | 'deuda'
export type PersonalSubscriptionFrequency = 'mensual' | 'anual' | 'semanal'

export type PersonalFinanceKpis = {
  incomeCents: number
  expenseCents: number
  balanceCents: number
  savingsRatePct: number | null
  cardMonthCents: number
  subscriptionsMonthlyCents: number
}

/** An income or an expense, as it falls on one month. */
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
  /** Without a sign. Of a purchase in instalments, this month's. */
  monthImpactCents: number
}

export type PersonalCategoryBudget = {
  category: string
  movements: number
  spentCents: number
  limitCents: number | null
  pctUsed: number | null
}

/** `mes` is a label, not a key. */
export type InstallmentForecastMonth = { mes: string; totalCents: number }

export type PersonalInstallmentPlan = {
  id: string
  title: string
  category: string
  lastInstallmentMonth: string
  cardName: string
  currentInstallment: number
  installmentsTotal: number
  installmentCents: number
  remainingCents: number
  currency: string
}

export type PersonalSubscription = {
  id: string
  title: string
  category: string
  amountCents: number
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
  balanceCents: number
  currency: string
}

export type PersonalNetWorth = { currency: string; netCents: number; assetsCents: number; debtsCents: number }

/** One month in one currency. Subscriptions, accounts and net worth come in all currencies. */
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
