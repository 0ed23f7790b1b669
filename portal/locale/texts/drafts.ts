import { defineTexts } from '../translate.ts'

/**
 * The confirmation dialog for text that would be saved in another company, because the user has switched the company
 * since typing.
 */
export const draftTexts = defineTexts({
  own: {
    'draft.moves': ['¿Registrarlo en {chosen}?', 'Record it for {chosen}?', 'Registrar em {chosen}?'],
    'draft.typed_for': [
      'Cuando lo escribiste, la empresa elegida era {company}',
      'When you typed it, the chosen company was {company}',
      'Quando você escreveu isto, a empresa escolhida era {company}',
    ],
    'draft.move': ['Registrar', 'Record', 'Registrar'],
  },
})
