import { formatNumber } from '#locale/formatNumbers.ts'

/** Returns "1 borrador" or "1.200 borradores". */
export const pluralize = (count: number, one: string, many: string) =>
  `${formatNumber(count)} ${count === 1 ? one : many}`
