/*
 * Provides the texts for the list of sites on which a connection may enter the user's username and
 * password, and for the state and controls of a connection that BRIVOK built. The list texts
 * follow the user's steps: add sites, check that they are official, confirm. The wording states
 * firm rules, such as entry only on the listed sites and their subdomains and no use of the
 * details before confirmation, so it has to stay in line with what the program does. Each entry is
 * ordered Spanish, English, Portuguese.
 */
import { defineTexts } from '../translate.ts'

/**
 * sites.built, sites.built_data and sites.built_end are pieces of one sentence: "… and fetches",
 * "the data", ". You can ask for improvements in the chat." The first has no space at its end, so
 * one must be added after it, and the last starts with its full stop, so none goes before it.
 * sites.runs_ok begins in lower case to read on after a count. Active and Paused name a state,
 * while Pause and Activate name an action. Spanish and Portuguese use feminine state words, which
 * agree with "conexión" and "conexão".
 */
export const siteTexts = defineTexts({
  keys: {
    'sites.title': ['Dónde se usan estos datos', 'Where these details are used', 'Onde estes dados são usados'],
    'sites.hint': [
      'Tu usuario y tu clave se escriben solo en estos sitios y sus subdominios, en ningún otro. Si el ingreso pasa por otro sitio, como Microsoft o Google, agregalo también.',
      'Your username and password are entered only on these sites and their subdomains, nowhere else. If the sign-in passes through another site, such as Microsoft or Google, add that one too.',
      'Seu usuário e sua senha são digitados só nestes sites e em seus subdomínios, em nenhum outro. Se o acesso passa por outro site, como Microsoft ou Google, adicione-o também.',
    ],
    'sites.remove': ['Quitar', 'Remove', 'Remover'],
    'sites.empty': [
      'Todavía no hay sitios. Agregá el del portal al que ingresás.',
      'No sites yet. Add the one for the portal you sign in to.',
      'Ainda não há sites. Adicione o do portal em que você entra.',
    ],
    'sites.review': [
      'Revisá que sean los sitios oficiales del banco o portal. No usamos tus datos hasta que lo confirmes.',
      'Check that these are the official sites of the bank or portal. We do not use your details until you confirm it.',
      'Confira se são os sites oficiais do banco ou portal. Não usamos seus dados até você confirmar.',
    ],
    'sites.ok': ['Son correctos', 'They are correct', 'Estão corretos'],
    'sites.add': ['Agregar sitio', 'Add site', 'Adicionar site'],
    'sites.built': [
      'BRIVOK armó esta conexión: entra al portal con tu usuario y tu clave, sin verlos y en un espacio aislado, y trae',
      'BRIVOK built this connection: it signs in to the portal with your username and password, without seeing them and in an isolated environment, and fetches',
      'O BRIVOK montou esta conexão: entra no portal com seu usuário e sua senha, sem vê-los e em um ambiente isolado, e traz',
    ],
    'sites.built_data': ['los datos', 'the data', 'os dados'],
    'sites.built_end': ['. Podés pedirle mejoras en el chat.', '. You can ask for improvements in the chat.', '. Você pode pedir melhorias no chat.'],
    'sites.active': ['Activa', 'Active', 'Ativa'],
    'sites.paused': ['En pausa', 'Paused', 'Pausada'],
    'sites.runs_ok': ['actualizaciones sin errores', 'successful updates', 'atualizações sem erros'],
    'sites.never': ['Todavía no trajo datos', 'It has not fetched any data yet', 'Ainda não trouxe dados'],
    'sites.last': ['Última:', 'Last:', 'Última:'],
    'sites.pause': ['Pausar', 'Pause', 'Pausar'],
    'sites.activate': ['Activar', 'Activate', 'Ativar'],
    'sites.back_ver': ['Volver a la versión anterior', 'Go back to the previous version', 'Voltar para a versão anterior'],
    'sites.delete_q': [
      '¿Borramos esta conexión que armó BRIVOK? Los datos que ya trajimos no se borran.',
      'Delete this connection that BRIVOK built? The data we have already fetched stays.',
      'Excluir esta conexão que o BRIVOK montou? Os dados que já buscamos não serão excluídos.',
    ],
    'sites.delete': ['Borrar', 'Delete', 'Excluir'],
    'sites.not_built': ['Esta conexión no la armó BRIVOK.', 'This connection was not built by BRIVOK.', 'Esta conexão não foi montada pelo BRIVOK.'],
    'sites.loading': ['Cargando…', 'Loading…', 'Carregando…'],
  },
  own: {
    'sites.another': ['Otro sitio', 'Another site', 'Outro site'],
    'sites.example': ['empresas.tubanco.com.ar', 'business.yourbank.com', 'empresas.seubanco.com.br'],
    'sites.code': ['Código de la conexión', 'Connection code', 'Código da conexão'],
  },
})
