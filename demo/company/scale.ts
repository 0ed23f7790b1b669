// Sales and costs with which the company makes a modest profit each month. The values are for a company of size 1 at
// today's prices, so multiply them by the company's `size` and by `priceLevel`.

export const HISTORY_DAYS = 730

/** Returns how many days ago the shops opened. Their card sales, staff and orders of goods begin then. */
export const daysSinceShopsOpened = ({ large }: { large: boolean }) => (large ? HISTORY_DAYS : 396)

/** The card sales of a month, VAT included: forty sales a day of about 45,000 pesos. */
export const MONTHLY_CARD_CENTS = { insumos: 4_860_000_000, logistica: 540_000_000 }

export const MONTHLY_WAGE_CENTS = { insumos: 780_000_000, logistica: 140_000_000 }
export const MONTHLY_SHOP_WAGE_CENTS = { insumos: 760_000_000, logistica: 90_000_000 }

/** What an employer pays on top of a salary, in per cent. */
export const EMPLOYER_PERCENT = 24

/** Returns how many salaries are paid for a month: in June and December it is one and a half. */
export const countSalariesPaidFor = (month: string) => (/-(06|12)$/.test(month) ? 1.5 : 1)

/** Returns the prices of an earlier day relative to today's. Peso prices have risen by 1.5 per cent a month. */
export const priceLevel = (daysAgo: number) => 1.015 ** (-daysAgo / 30)
