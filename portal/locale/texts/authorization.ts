import { defineTexts } from '../translate.ts'

export const authorizationTexts = defineTexts({
  own: {
    'authorization.refused': [
      'No abrimos la página para autorizar la conexión porque su dirección no es segura. No se conectó nada.',
      'We did not open the page that authorizes the connection because its address is not safe. Nothing was connected.',
      'Não abrimos a página para autorizar a conexão porque o endereço não é seguro. Nada foi conectado.',
    ],
  },
})
