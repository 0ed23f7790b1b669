import { sumOf } from '../company/sums.ts'

/** Cents as currency units. Only for the answer itself: sums are made in cents. A missing amount stays missing. */
export function centsToUnits(cents: number): number
export function centsToUnits(cents: number | null | undefined): number | null
export function centsToUnits(cents: number | null | undefined) {
  // Adding 0 turns -0, which would be shown with its sign, into 0.
  return typeof cents === 'number' ? Math.round(cents) / 100 + 0 : null
}

/** In units. Records that all lack an amount have no sum. */
export function sumInUnits(cents: Array<number | null>): number | null {
  return cents.length && cents.every((each) => each === null) ? null : centsToUnits(sumOf(cents, (each) => each ?? 0))
}
