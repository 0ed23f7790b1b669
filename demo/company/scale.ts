// The sizes on which the blocks agree, so that the company ends its months with a modest profit.
// All are of size 1 at today's prices: multiply by the company's `size` and by `priceLevel`.

export const HISTORY_DAYS = 730

/** The shops have sold by card for thirteen months. The orders stock them since, and their staff is paid since. */
export const shopDays = ({ large }: { large: boolean }) => (large ? HISTORY_DAYS : 396)

/** VAT included: forty sales a day of about 45,000 pesos. */
export const MONTHLY_CARD_CENTS = { insumos: 4_860_000_000, logistica: 540_000_000 }

export const MONTHLY_WAGE_CENTS = { insumos: 780_000_000, logistica: 140_000_000 }
export const MONTHLY_SHOP_WAGE_CENTS = { insumos: 760_000_000, logistica: 90_000_000 }

/** What an employer pays on top of a salary. */
export const EMPLOYER_PERCENT = 24

/** June and December bring half a salary more. */
export const salariesIn = (month: string) => (/-(06|12)$/.test(month) ? 1.5 : 1)

/** Peso prices have risen by one and a half per cent a month. */
export const priceLevel = (daysAgo: number) => 1.015 ** (-daysAgo / 30)
