/**
 * An amount in cents, and one in whole units: $ 12,50 is 1250 or 12.5. A plain number passes for either, but neither
 * passes for the other, which would be a hundredfold.
 */
export type Cents = number & { unit?: 'cents' }
export type Units = number & { unit?: 'units' }
