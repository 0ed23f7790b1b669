/**
 * An amount in cents, and one in whole units: $ 12,50 is 1250 or 12.5. A plain number is accepted as either. But the
 * compiler rejects cents in place of units, which would be a hundred times too much.
 */
export type Cents = number & { unit?: 'cents' }
export type Units = number & { unit?: 'units' }
