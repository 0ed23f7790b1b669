/*
 * Supplies the message, in Spanish, English and Portuguese, for an authorization page that was not
 * opened because of its address.
 */
import { defineTexts } from '../translate.ts'

/**
 * The text also states that nothing was connected, so it fits only where the refusal comes before
 * any connection is made.
 */
export const authorisationTexts = defineTexts({
  own: {
    'authorisation.refused': [
      'No abrimos la página de autorización porque su dirección no es segura. No se conectó nada.',
      'We did not open the authorization page because its address is not safe. Nothing was connected.',
      'Não abrimos a página de autorização porque o endereço não é seguro. Nada foi conectado.',
    ],
  },
})
