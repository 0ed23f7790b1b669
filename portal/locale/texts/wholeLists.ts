import { defineTexts } from '../translate.ts'

/** Error messages for an export that fetches a complete list. */
export const wholeListTexts = defineTexts({
  own: {
    'kit.list_changed': [
      'La lista cambió mientras preparábamos el archivo. Volvé a exportarla.',
      'The list changed while we were preparing the file. Export it again.',
      'A lista mudou enquanto preparávamos o arquivo. Exporte-a de novo.',
    ],
    'kit.rows_missing': [
      'El archivo está incompleto: {n|falta|faltan} {n} de {total} filas. Tenelo en cuenta antes de usarlo.',
      'The file is incomplete: {n} of {total} rows {n|is|are} missing. Keep that in mind before you use it.',
      'O arquivo está incompleto: {n|falta|faltam} {n} de {total} linhas. Leve isso em conta antes de usá-lo.',
    ],
  },
})
