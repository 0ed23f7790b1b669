/*
 * Builds complete sample records for tests, where `some` replaces just the fields that a test
 * cares about.
 */
import type { PersonalFinanceWorkspaceData, PersonalMovement } from '#core/api/personalFinanceRecords.ts'

/**
 * The title doubles as the id, so samples with the same title need an explicit `id` to differ.
 */
export const sampleMovement = (title: string, some?: Partial<PersonalMovement>): PersonalMovement => ({
  id: title,
  date: '2026-12-03',
  kind: 'expense',
  title,
  category: 'Compras',
  paymentMethod: 'debito',
  installmentNumber: 1,
  installmentsTotal: 1,
  cardName: '',
  currency: 'ARS',
  monthImpactCents: 1250,
  ...some,
})

/**
 * Day 31 does not exist in shorter months, which makes payment dates worth testing.
 */
export const RENT = {
  id: 'rent',
  title: 'Alquiler',
  category: 'Vivienda',
  amountCents: 500_000,
  currency: 'ARS',
  frequency: 'mensual',
  billingDay: 31,
  active: true,
} as const

/**
 * Overrides are shallow: passing `kpis` replaces the whole object.
 */
export const sampleHouseholdData = (some?: Partial<PersonalFinanceWorkspaceData>): PersonalFinanceWorkspaceData => ({
  mes: '2026-12',
  moneda: 'ARS',
  canEdit: true,
  hoy: '2026-12-18',
  monedas: ['ARS'],
  kpis: {
    incomeCents: 0,
    expenseCents: 0,
    balanceCents: 0,
    savingsRatePct: null,
    cardMonthCents: 0,
    subscriptionsMonthlyCents: 0,
  },
  movements: [],
  categories: [],
  installmentForecast: [],
  installmentPlans: [],
  subscriptions: [],
  accounts: [],
  netWorthByCurrency: [],
  ...some,
})
