/*
 * Provides the status wording for reconciliation work: running it, inspecting matches, diagnosing
 * differences, and testing, saving or approving the rules behind it. Nearly everything is a fixed
 * triple in the order Spanish, English, Portuguese, so a lookup by tool name is enough and no
 * argument is read. Just two entries, `decidir_cruce` and `aprobar_conciliador`, compute `done`,
 * because the same tool can end in opposite or weaker outcomes. `conciliar` has only a `running`
 * text, so a reader of the table cannot count on `done` being there. The sentences carry no
 * amounts or match counts, as nothing here receives a tool's result.
 */
import type { ToolPhrases } from '../phrase.ts'

/**
 * Sentences for the tools that match settlements, sales and bank movements, and for those that manage the matching
 * rules.
 */
export const RECONCILIATION_PHRASES: ToolPhrases = {
  conciliar: {
    running: [
      'Conciliando las liquidaciones con el banco',
      'Reconciling settlements with the bank',
      'Conciliando as liquidações com o banco',
    ],
  },
  ver_cruces: {
    done: [
      'Revisé las coincidencias con el banco',
      'We reviewed the matches with the bank',
      'Conferi as correspondências com o banco',
    ],
    running: [
      'Revisando las coincidencias con el banco',
      'Reviewing the matches with the bank',
      'Conferindo as correspondências com o banco',
    ],
  },
  decidir_cruce: {
    // Only the exact value `'rechazar'` is worded as a rejection; a missing `accion`, or one with
    // another value, is worded as a confirmation. That makes the spelling matter: `{ accion:
    // 'rechazar' }` gives "We marked the match as wrong", while `{ accion: 'Rechazar' }` would
    // give "We confirmed the match". If the tool gains a third decision, such as leaving a match
    // open, it needs its own test here, or the user would be told that the match was confirmed.
    // The `running` text suits both outcomes because it speaks only of noting whether the match is
    // right.
    done: ({ accion }) =>
      accion === 'rechazar'
        ? ['Marqué el cruce como incorrecto', 'We marked the match as wrong', 'Marquei o cruzamento como incorreto']
        : ['Confirmé el cruce', 'We confirmed the match', 'Confirmei o cruzamento'],
    running: [
      'Anotando si la coincidencia es correcta',
      'Noting whether the match is right',
      'Anotando se a correspondência está correta',
    ],
  },
  auditar_cobros: {
    done: ['Controlé los cobros', 'We verified the collections', 'Conferi os recebimentos'],
    running: ['Controlando los cobros', 'Verifying the collections', 'Conferindo os recebimentos'],
  },
  controlar_promociones: {
    done: ['Controlé las promociones', 'We verified the promotions', 'Conferi as promoções'],
    running: ['Controlando las promociones', 'Verifying the promotions', 'Conferindo as promoções'],
  },
  diagnosticar_liquidaciones: {
    done: [
      'Busqué diferencias en las liquidaciones',
      'We looked for differences in the settlements',
      'Busquei diferenças nas liquidações',
    ],
    running: [
      'Buscando diferencias en las liquidaciones',
      'Looking for differences in the settlements',
      'Buscando diferenças nas liquidações',
    ],
  },
  releer_liquidacion_pdf: {
    done: ['Volví a leer el PDF de la liquidación', 'We reread the settlement PDF', 'Reli o PDF da liquidação'],
    running: [
      'Volviendo a leer el PDF de la liquidación',
      'Rereading the settlement PDF',
      'Relendo o PDF da liquidação',
    ],
  },
  corregir_lectura_liquidaciones: {
    done: [
      'Corregí cómo se leen las liquidaciones',
      'We corrected how the settlements are read',
      'Corrigi como as liquidações são lidas',
    ],
    running: [
      'Corrigiendo cómo se leen las liquidaciones',
      'Correcting how the settlements are read',
      'Corrigindo como as liquidações são lidas',
    ],
  },
  diagnosticar_asociacion: {
    done: [
      'Busqué por qué hay ventas sin conciliar',
      'We looked into why some sales are unmatched',
      'Investiguei por que há vendas não conciliadas',
    ],
    running: [
      'Buscando por qué hay ventas sin conciliar',
      'Looking into why some sales are unmatched',
      'Investigando por que há vendas não conciliadas',
    ],
  },
  aprender_medios: {
    done: [
      'Aprendí a reconocer tus medios de pago',
      'We learned to recognize your payment methods',
      'Aprendi a reconhecer seus meios de pagamento',
    ],
    running: [
      'Aprendiendo a reconocer tus medios de pago',
      'Learning to recognize your payment methods',
      'Aprendendo a reconhecer seus meios de pagamento',
    ],
  },
  perfilar_conciliacion: {
    done: [
      'Analicé los datos que hay que conciliar',
      'We analyzed the data to reconcile',
      'Analisei os dados que precisam ser conciliados',
    ],
    running: [
      'Analizando los datos que hay que conciliar',
      'Analyzing the data to reconcile',
      'Analisando os dados que precisam ser conciliados',
    ],
  },
  sugerir_conciliacion: {
    done: ['Propuse cómo conciliar', 'We proposed how to reconcile', 'Propus como conciliar'],
    running: ['Buscando cómo conciliar', 'Working out how to reconcile', 'Buscando como conciliar'],
  },
  perfilar_cruce_liquidaciones: {
    done: [
      'Analicé cómo conciliar las liquidaciones',
      'We analyzed how to match the settlements',
      'Analisei como conciliar as liquidações',
    ],
    running: [
      'Analizando cómo conciliar las liquidaciones',
      'Analyzing how to match the settlements',
      'Analisando como conciliar as liquidações',
    ],
  },
  ver_reglas_cruce: {
    done: ['Revisé las reglas para conciliar', 'We reviewed the matching rules', 'Conferi as regras de conciliação'],
    running: [
      'Revisando las reglas para conciliar',
      'Reviewing the matching rules',
      'Conferindo as regras de conciliação',
    ],
  },
  probar_regla_cruce: {
    done: ['Probé la regla para conciliar', 'We tested the matching rule', 'Testei a regra de conciliação'],
    running: ['Probando la regla para conciliar', 'Testing the matching rule', 'Testando a regra de conciliação'],
  },
  guardar_regla_cruce: {
    done: ['Guardé la regla para conciliar', 'We saved the matching rule', 'Salvei a regra de conciliação'],
    running: ['Guardando la regla para conciliar', 'Saving the matching rule', 'Salvando a regra de conciliação'],
  },
  pausar_regla_cruce: {
    done: ['Pausé la regla para conciliar', 'We paused the matching rule', 'Pausei a regra de conciliação'],
    running: ['Pausando la regla para conciliar', 'Pausing the matching rule', 'Pausando a regra de conciliação'],
  },
  ver_ejemplos_cruce: {
    done: ['Revisé ejemplos de coincidencias', 'We reviewed sample matches', 'Conferi exemplos de correspondências'],
    running: [
      'Revisando ejemplos de coincidencias',
      'Reviewing sample matches',
      'Conferindo exemplos de correspondências',
    ],
  },
  decidir_ejemplo_cruce: {
    done: [
      'Anoté si el ejemplo es correcto',
      'We noted whether the sample match is right',
      'Anotei se o exemplo está correto',
    ],
    running: [
      'Anotando si el ejemplo es correcto',
      'Noting whether the sample match is right',
      'Anotando se o exemplo está correto',
    ],
  },
  ver_conciliadores: {
    done: [
      'Revisé las conciliaciones automáticas',
      'We reviewed the automatic reconciliations',
      'Conferi as conciliações automáticas',
    ],
    running: [
      'Revisando las conciliaciones automáticas',
      'Reviewing the automatic reconciliations',
      'Conferindo as conciliações automáticas',
    ],
  },
  probar_conciliador: {
    done: [
      'Probé la conciliación automática',
      'We tested the automatic reconciliation',
      'Testei a conciliação automática',
    ],
    running: [
      'Probando la conciliación automática',
      'Testing the automatic reconciliation',
      'Testando a conciliação automática',
    ],
  },
  guardar_conciliador: {
    done: [
      'Guardé la conciliación automática',
      'We saved the automatic reconciliation',
      'Salvei a conciliação automática',
    ],
    running: [
      'Guardando la conciliación automática',
      'Saving the automatic reconciliation',
      'Salvando a conciliação automática',
    ],
  },
  guardar_prueba_conciliacion: {
    done: [
      'Guardé el resultado de probar la conciliación',
      'We saved the result of the reconciliation test',
      'Salvei o resultado do teste da conciliação',
    ],
    running: [
      'Guardando el resultado de probar la conciliación',
      'Saving the result of the reconciliation test',
      'Salvando o resultado do teste da conciliação',
    ],
  },
  aprobar_conciliador: {
    // Separates a real approval from a look beforehand. A truthy `confirmar` gives "We approved
    // the automatic reconciliation"; with the flag missing or false, the text says only that
    // approval was considered, so the user is not told that something was approved when the call
    // did not confirm it. Keep the weaker sentence as the default branch for that reason. The test
    // is for truthiness, not for `true` itself, so a non-empty string would also select the
    // approval text. The `running` text speaks of reviewing the approval, which holds for both
    // kinds of call.
    done: ({ confirmar }) =>
      confirmar
        ? [
            'Aprobé la conciliación automática',
            'We approved the automatic reconciliation',
            'Aprovei a conciliação automática',
          ]
        : ['Revisé si aprobar la conciliación', 'We reviewed whether to approve it', 'Revisei se aprovo a conciliação'],
    running: [
      'Revisando la aprobación de la conciliación',
      'Reviewing the approval of the reconciliation',
      'Conferindo a aprovação da conciliação',
    ],
  },
  explicar_conciliador: {
    done: [
      'Explicamos los criterios de conciliación',
      'We explained the reconciliation criteria',
      'Explicamos os critérios de conciliação',
    ],
    running: [
      'Explicamos los criterios de conciliación',
      'Explaining the reconciliation criteria',
      'Explicando os critérios de conciliação',
    ],
  },
  conciliar_archivos: {
    done: ['Concilié los archivos', 'We reconciled the files', 'Conciliei os arquivos'],
    running: ['Conciliando los archivos', 'Reconciling the files', 'Conciliando os arquivos'],
  },
}
