import { defineTexts } from '../translate.ts'

/** The confirmation dialog before text is saved in another company than the one chosen when it was typed. */
export const draftTexts = defineTexts({
  own: {
    'draft.moves': ['¿Registrarlo en {chosen}?', 'Record it for {chosen}?', 'Registrar em {chosen}?'],
    'draft.typed_for': ['Lo escribiste con {company} elegida arriba.', 'You typed it with {company} chosen at the top.', 'Você escreveu isto com {company} escolhida no topo.'],
    'draft.move': ['Registrar', 'Record', 'Registrar'],
  },
})
