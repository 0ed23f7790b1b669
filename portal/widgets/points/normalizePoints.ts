import { asNumber } from '#base/values.ts'
import type { Amount } from '#core/api/widgetRecords.ts'
import { MISSING } from '#locale/formatNumbers.ts'

/** Returns the name of a point. Records without a store or customer have none, and show as a dash. */
export const keyOrDash = (key: string | null | undefined) => String(key || MISSING)

export const normalizePoints = <Point extends { clave: string; valor: Amount }>(points?: Point[] | null): Point[] =>
  (points ?? []).map((point) => ({
    ...point,
    clave: keyOrDash(point.clave),
    valor: asNumber(point.valor) ?? null,
  }))
