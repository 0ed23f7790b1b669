import { addDays, daysBetween } from '#locale/calendar.ts'
import { isWorkingDay, nearestWorkingDay } from '../../company/calendar.ts'
import type { Scope } from '../../routes/scopeOf.ts'

const VALUED_DAYS = 180

/**
 * `price` applies on the day `on`. It changes by `yearly` per cent a year, and fluctuates by up to `sway` per cent.
 */
export type Quote = { on: string; price: number; yearly: number; sway: number }

export function priceOn({ on, price, yearly, sway }: Quote, day: string) {
  const days = daysBetween(on, day)
  // Use the price to shift the waves, so that no two investments rise and fall together.
  const waves = (Math.sin(days / 11 + price) + Math.sin(days / 2.3 + 2 * price) / 3) * 0.75
  return Number((price * (1 + yearly / 100) ** (days / 365) * (1 + (waves * sway) / 100)).toFixed(6))
}

/** Returns the value of `quantity` units in cents. The price is rounded first, because users see the rounded price. */
export const valueOfUnitsOn = (quantity: number, quote: Quote, day: string) =>
  quantity * Math.round(priceOn(quote, day) * 100)

export const lastValuedDay = ({ today }: Scope) => nearestWorkingDay(today, -1)

/** Returns the working days of the scope's period that have prices, earliest first. */
export function valuedDays({ today, period }: Scope) {
  return Array.from({ length: VALUED_DAYS + 1 }, (_, index) => addDays(today, index - VALUED_DAYS)).filter(
    (day) => isWorkingDay(day) && (!period || (period.desde <= day && day <= period.hasta)),
  )
}
