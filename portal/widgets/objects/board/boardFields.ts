import type { DataObject, ObjectBoard } from '#core/api/objectRecords.ts'

export const DRAGGED_ROW = 'text/brivok-row'

/** What a board's cards show. Nothing when it is laid out by a field that the object does not have. */
export function boardFields({ campos, campo_titulo }: DataObject, { por, monto, campos_tarjeta }: ObjectBoard) {
  const named = (key?: string) => campos.find(({ clave }) => clave === key)
  const [stage, title, money] = [named(por), named(campo_titulo), named(monto)]
  if (!stage) return undefined
  const chosen = campos_tarjeta?.length
    ? campos_tarjeta.flatMap((key) => named(key) ?? [])
    : campos.filter((field) => field !== title && field !== stage).slice(0, 3)
  return { stage, title, money, lines: chosen.filter((field) => ![stage, title, money].includes(field)) }
}

export type BoardFields = NonNullable<ReturnType<typeof boardFields>>
