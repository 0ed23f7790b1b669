import { sumOf } from '../company/sums.ts'

/**
 * Converts cents to currency units for a response. Add up amounts before converting them. A missing amount stays null.
 */
export function centsToUnits(cents: number): number
export function centsToUnits(cents: number | null | undefined): number | null
export function centsToUnits(cents: number | null | undefined) {
  // Adding 0 turns -0 into 0. Otherwise it would be shown with a minus sign.
  return typeof cents === 'number' ? Math.round(cents) / 100 + 0 : null
}

/** Returns the sum in currency units, or null if all amounts are missing. */
export function sumInUnits(cents: Array<number | null>): number | null {
  return cents.length && cents.every((each) => each === null) ? null : centsToUnits(sumOf(cents, (each) => each ?? 0))
}
