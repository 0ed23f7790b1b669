/*
 * Supplies the wording for choosing a colour theme: the heading and explanation, the failure to
 * load a preference, and the messages for each stage of saving. The rows hold Spanish, English and
 * Portuguese in that order.
 */
import { defineTexts } from '../translate.ts'

/**
 * The entries "tema.idle", "tema.pending", "tema.success" and "tema.error" form one set, from the
 * invitation to choose up to the result, so keep them complete. The wording promises that a theme
 * applies at once and follows the account, which ties it to how the choice is saved.
 * "tema.pending" ends in the single character "…", as three dots would fail the texts test.
 */
export const appearanceTexts = defineTexts({
  own: {
    'tema.titulo': ['Elegí tus colores', 'Choose your colours', 'Escolha suas cores'],
    'tema.explica': [
      'Personalizá BRIVOK con la paleta que más te guste. Tu elección acompaña a tu cuenta en la web y en Windows.',
      'Personalize BRIVOK with a palette that suits you. Your choice follows your account on the web and Windows.',
      'Personalize o BRIVOK com a paleta de que você mais gosta. Sua escolha acompanha sua conta na web e no Windows.',
    ],
    'tema.sin_cargar': ['No pudimos cargar tu preferencia.', 'We could not load your preference.', 'Não foi possível carregar sua preferência.'],
    'tema.grupo': ['Temas de colores', 'Colour themes', 'Temas de cores'],
    'tema.idle': ['Elegí un tema para aplicarlo al instante.', 'Select a theme to apply it immediately.', 'Escolha um tema para aplicá-lo na hora.'],
    'tema.pending': ['Guardando tu tema…', 'Saving your theme…', 'Salvando seu tema…'],
    'tema.success': ['Tema guardado.', 'Theme saved.', 'Tema salvo.'],
    'tema.error': [
      'No pudimos guardar tu tema. Volvé a elegirlo para reintentar.',
      'We could not save your theme. Please try again.',
      'Não foi possível salvar seu tema. Escolha-o de novo para tentar outra vez.',
    ],
  },
})
