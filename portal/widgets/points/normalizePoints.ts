import { asNumber } from '#base/values.ts'
import type { Amount } from '#core/api/widgetRecords.ts'
import { MISSING } from '#locale/formatNumbers.ts'

/** Returns the key as text, or a dash. Points of records without a store or customer have no key. */
export const keyOrDash = (key: string | null | undefined) => String(key || MISSING)

/** Returns the points with a text as key and a number or null as value. */
export const normalizePoints = <Point extends { clave: string; valor: Amount }>(points?: Point[] | null): Point[] =>
  (points ?? []).map((point) => ({
    ...point,
    clave: keyOrDash(point.clave),
    valor: asNumber(point.valor) ?? null,
  }))
