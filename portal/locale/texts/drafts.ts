import { defineTexts } from '../translate.ts'

/** The confirmation dialog before text is saved in another company than the one chosen when it was typed. */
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
