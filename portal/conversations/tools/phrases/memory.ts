/*
 * Supplies the wording shown for memory and knowledge tools, as a plain table keyed by tool name
 * with no state and no side effects. An entry gives `running` text for a call in progress and,
 * except for `ordenar_conversacion`, `done` text for a finished one. Each text is a triple in the
 * order Spanish, English, Portuguese; nothing labels the languages, so swapping two items would
 * show the wrong one. A `done` that depends on the call is a function from the tool's arguments to
 * such a triple.
 */
import { quoteArg, type ToolPhrases } from '../phrase.ts'

/** Sentences for the tools that manage what the assistant remembers and knows. */
export const MEMORY_PHRASES: ToolPhrases = {
  recordar: {
    done: ['Lo anoté para la próxima', 'We noted it for later', 'Anotei para lembrar depois'],
    running: ['Anotándolo para la próxima', 'Noting it for later', 'Anotando para lembrar depois'],
  },
  olvidar: {
    done: ['Lo borré de lo que recuerdo', 'We removed it from our notes', 'Apaguei isso do que eu lembro'],
    running: ['Borrándolo de lo que recuerdo', 'Removing it from our notes', 'Apagando isso do que eu lembro'],
  },
  memoria: {
    done: ['Repasé lo que recuerdo', 'We went over our notes', 'Repassei o que eu lembro'],
    running: ['Repasando lo que recuerdo', 'Going over our notes', 'Repassando o que eu lembro'],
  },
  perfil: {
    done: ['Repasé tu perfil', 'We went over your profile', 'Repassei seu perfil'],
    running: ['Repasando tu perfil', 'Going over your profile', 'Repassando seu perfil'],
  },
  leer_conocimiento: {
    done: [
      'Consulté lo que sé del tema',
      'We checked what we know on the subject',
      'Consultei o que sei sobre o assunto',
    ],
    running: [
      'Consultando lo que sé del tema',
      'Checking what we know on the subject',
      'Consultando o que sei sobre o assunto',
    ],
  },
  guardar_conocimiento: {
    done: ({ titulo }) => [
      `Propuse recordar ${quoteArg(titulo, 'un dato')}`,
      `We proposed remembering ${quoteArg(titulo, 'a detail')}`,
      `Propus lembrar ${quoteArg(titulo, 'um dado')}`,
    ],
    running: ['Proponiendo algo para recordar', 'Proposing something to remember', 'Propondo algo para lembrar'],
  },
  buscar_conversaciones: {
    done: ({ consulta }) =>
      consulta
        ? [
            `Busqué ${quoteArg(consulta)} en tus conversaciones anteriores`,
            `We searched your past conversations for ${quoteArg(consulta)}`,
            `Busquei ${quoteArg(consulta)} nas suas conversas anteriores`,
          ]
        : [
            'Miré tus conversaciones recientes',
            'We checked your recent conversations',
            'Olhei suas conversas recentes',
          ],
    running: [
      'Buscando en tus conversaciones anteriores',
      'Searching your past conversations',
      'Buscando nas suas conversas anteriores',
    ],
  },
  ver_conversacion: {
    done: ['Leí una conversación anterior', 'We read a past conversation', 'Li uma conversa anterior'],
    running: ['Leyendo una conversación anterior', 'Reading a past conversation', 'Lendo uma conversa anterior'],
  },
  ordenar_conversacion: {
    running: ['Ordenando la conversación', 'Tidying up the conversation', 'Organizando a conversa'],
  },
}
