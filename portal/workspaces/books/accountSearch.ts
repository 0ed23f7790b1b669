import { foldText } from '#base/text.ts'

/** Finds an account by the beginning of its code or by any part of its name, with or without accents. */
export function accountSearch(text: string) {
  const wanted = foldText(text.trim())
  return ({ codigo, nombre }: { codigo: string; nombre: string }) =>
    !wanted || codigo.toLowerCase().startsWith(wanted) || foldText(nombre).includes(wanted)
}
