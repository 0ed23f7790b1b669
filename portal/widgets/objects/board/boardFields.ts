import type { DataObject, ObjectBoard } from '#core/api/objectRecords.ts'

export const DRAGGED_ROW_TYPE = 'text/brivok-row'

/** Returns the fields that the cards of a board show. Undefined if the field that defines the columns is missing. */
export function selectBoardFields({ campos, campo_titulo }: DataObject, { por, monto, campos_tarjeta }: ObjectBoard) {
  const findField = (key?: string) => campos.find(({ clave }) => clave === key)
  const [stage, title, money] = [findField(por), findField(campo_titulo), findField(monto)]
  if (!stage) return undefined
  const chosen = campos_tarjeta?.length
    ? campos_tarjeta.flatMap((key) => findField(key) ?? [])
    : campos.filter((field) => field !== title && field !== stage).slice(0, 3)
  return { stage, title, money, lines: chosen.filter((field) => ![stage, title, money].includes(field)) }
}

export type BoardFields = NonNullable<ReturnType<typeof selectBoardFields>>
