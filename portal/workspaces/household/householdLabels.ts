/*
 * Holds the Spanish labels and the formatting shared by the household forms and views. In each
 * label map the key is the stored value and the text is what the user sees.
 */
import { capitalize } from '#base/text.ts'
import type {
  PersonalAccountKind,
  PersonalPaymentMethod,
  PersonalSubscriptionFrequency,
} from '#core/api/personalFinanceRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { longMonthLabel } from '#locale/months.ts'

/** Returns labels for values that are stored exactly as they are displayed. */
export const createLabelsFromValues = (...words: string[]) => Object.fromEntries(words.map((word) => [word, word]))

export const CURRENCIES = createLabelsFromValues('ARS', 'USD', 'EUR')

/**
 * The words themselves are stored, so rewording one changes what new movements send and leaves
 * older ones without a matching option.
 */
export const CATEGORIES = {
  expense: createLabelsFromValues(
    'Alimentación',
    'Vivienda',
    'Transporte',
    'Servicios',
    'Salud',
    'Salidas',
    'Compras',
    'Suscripciones',
    'Educación',
    'Viajes',
    'Impuestos',
    'Otros',
  ),
  income: createLabelsFromValues('Sueldo', 'Honorarios', 'Ventas', 'Inversiones', 'Alquileres', 'Otros ingresos'),
}

export const PAYMENT_METHOD_LABELS: Record<PersonalPaymentMethod, string> = {
  debito: 'Débito',
  credito: 'Crédito',
  transferencia: 'Transferencia',
  billetera: 'Billetera',
  efectivo: 'Efectivo',
}

/**
 * Longer wording for the payment selector. Overriding a key after the spread keeps its position,
 * so the options stay in the order of `PAYMENT_METHOD_LABELS`.
 */
export const PAYMENT_METHOD_OPTIONS = {
  ...PAYMENT_METHOD_LABELS,
  credito: 'Tarjeta de crédito',
  billetera: 'Billetera virtual',
}

/**
 * The `Record` type makes the compiler demand a label for each account kind. The "deuda" key also
 * decides how `NetWorth` shows an amount.
 */
export const ACCOUNT_KINDS: Record<PersonalAccountKind, string> = {
  banco: 'Banco',
  billetera: 'Billetera',
  efectivo: 'Efectivo',
  inversion: 'Inversión',
  deuda: 'Deuda / Pasivo',
}

export const FREQUENCIES: Record<PersonalSubscriptionFrequency, string> = {
  mensual: 'Mensual',
  anual: 'Anual',
  semanal: 'Semanal',
}

export const INVALID_AMOUNT_MESSAGE = 'El importe debe ser mayor a cero.'

export const formatAmount = (cents: Cents, currency: string) => formatCents(cents, currency, '$ 0')

/** Returns "Noviembre de 2026". */
export const formatMonthTitle = (month: string) => capitalize(longMonthLabel(month, 'es-AR'))
