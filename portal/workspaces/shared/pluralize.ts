import { formatNumber } from '#locale/formatNumbers.ts'

/** "1 borrador", "1.200 borradores". */
export const pluralize = (count: number, one: string, many: string) =>
  `${formatNumber(count)} ${count === 1 ? one : many}`
