import { foldForSearch } from '#base/text.ts'

/** Returns a filter for accounts whose code begins with the text or whose name contains it, ignoring accents. */
export function createAccountFilter(text: string) {
  const wanted = foldForSearch(text.trim())
  return ({ codigo, nombre }: { codigo: string; nombre: string }) =>
    !wanted || codigo.toLowerCase().startsWith(wanted) || foldForSearch(nombre).includes(wanted)
}
