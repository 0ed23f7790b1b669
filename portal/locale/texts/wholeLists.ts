import { defineTexts } from '../translate.ts'

/** Errors while a complete list is fetched for an export. */
export const wholeListTexts = defineTexts({
  own: {
    'kit.list_changed': [
      'La lista cambió mientras la leíamos. Volvé a exportarla.',
      'The list changed while we were reading it. Export it again.',
      'A lista mudou enquanto era lida. Exporte-a novamente.',
    ],
    'kit.rows_missing': [
      'Al archivo le {n|falta|faltan} {n} de las {total} filas que cuenta el servidor.',
      'The file lacks {n} of the {total} rows that the server counts.',
      'Ao arquivo {n|falta|faltam} {n} das {total} linhas que o servidor conta.',
    ],
  },
})
