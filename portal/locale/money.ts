/**
 * An amount in cents, or in whole units: $ 12,50 is 1250 cents or 12.5 units. The compiler rejects cents where units
 * are expected, and the reverse. It accepts a plain number as either.
 */
export type Cents = number & { unit?: 'cents' }
export type Units = number & { unit?: 'units' }
