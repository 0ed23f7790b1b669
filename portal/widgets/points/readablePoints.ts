import { asNumber } from '#base/values.ts'
import type { Amount } from '#core/api/widgetRecords.ts'
import { MISSING } from '#locale/formatNumbers.ts'

/** Records that name no store or customer make a point without a name, which no axis could write and no reader find. */
export const readableKey = (key: string | null | undefined) => String(key || MISSING)

export const readablePoints = <Point extends { clave: string; valor: Amount }>(points?: Point[] | null): Point[] =>
  (points ?? []).map((point) => ({
    ...point,
    clave: readableKey(point.clave),
    valor: asNumber(point.valor) ?? null,
  }))
