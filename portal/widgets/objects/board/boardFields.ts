import type { DataObject, ObjectBoard } from '#core/api/objectRecords.ts'

export const DRAGGED_ROW = 'text/brivok-row'

/** Returns the fields that a board's cards show. Undefined if the object lacks the field that defines the columns. */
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
