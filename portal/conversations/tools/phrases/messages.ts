/*
 * Turns calls to messaging, alert, reminder and group chat tools into short status sentences.
 * Entries with one possible outcome hold fixed Spanish, English and Portuguese triples; those
 * whose meaning depends on the call compute `done` from its arguments. The `running` texts are all
 * fixed, so they stay neutral about which variant of the action is under way. The functions read
 * only the arguments of the call, not its result, so a sentence describes what was asked for and
 * cannot report a failure or a count. List arguments go through `asList` before they are joined or
 * measured.
 */
import { asList } from '#base/values.ts'
import { quoteArg, type ToolPhrases } from '../phrase.ts'

/** Sentences for the tools that handle mail, group chats, alerts and reminders. */
export const MESSAGE_PHRASES: ToolPhrases = {
  consultar_correo: {
    done: ['Revisé el correo', 'We checked the email', 'Conferi o e-mail'],
    running: ['Revisando el correo', 'Checking the email', 'Conferindo o e-mail'],
  },
  redactar_correo: {
    done: ['Redacté el correo', 'We drafted the email', 'Redigi o e-mail'],
    running: ['Redactando el correo', 'Drafting the email', 'Redigindo o e-mail'],
  },
  gestionar_bandeja: {
    done: ['Trabajé en tu bandeja de entrada', 'We worked on your inbox', 'Trabalhei na sua caixa de entrada'],
    running: ['Trabajando en tu bandeja de entrada', 'Working on your inbox', 'Trabalhando na sua caixa de entrada'],
  },
  enviar_mensaje: {
    // Names the recipients when there are some and otherwise falls back to a sentence without a
    // destination, so the text never ends in a dangling "to".
    done: ({ canales }) => {
      // `asList` comes first so that `join` runs on a list whatever shape the argument has. If it
      // yields `['correo', 'chat']`, `channels` becomes "correo, chat" and the English sentence
      // reads "We sent the message to correo, chat".
      const channels = asList(canales).join(', ')
      // Joining an empty list gives an empty string, which is falsy, so this one test covers the
      // case of no channels.
      if (!channels) return ['Envié el mensaje', 'We sent the message', 'Enviei a mensagem']
      // The joined names go in as they are, without `quoteArg`, because quoting the whole string
      // would make several channels look like one name.
      return [
        `Envié el mensaje a ${channels}`,
        `We sent the message to ${channels}`,
        `Enviei a mensagem para ${channels}`,
      ]
    },
    running: ['Enviando el mensaje', 'Sending the message', 'Enviando a mensagem'],
  },
  avisar_companero: {
    done: ['Le avisé a alguien de tu equipo', 'We notified someone on your team', 'Avisei alguém da sua equipe'],
    running: ['Avisándole a alguien de tu equipo', 'Notifying someone on your team', 'Avisando alguém da sua equipe'],
  },
  ver_avisos: {
    done: ['Revisé los avisos', 'We reviewed the alerts', 'Conferi os avisos'],
    running: ['Revisando los avisos', 'Reviewing the alerts', 'Conferindo os avisos'],
  },
  crear_aviso: {
    done: ({ nombre }) => [
      `Dejé el aviso ${quoteArg(nombre)}`,
      `We set up the alert ${quoteArg(nombre)}`,
      `Deixei o aviso ${quoteArg(nombre)}`,
    ],
    running: ['Creando el aviso', 'Setting up the alert', 'Criando o aviso'],
  },
  avisar_cuando_termine: {
    // An absent or empty `plataforma` selects wording about "the update" instead. The platform is
    // the subject of "finishes", so the sentence could not simply drop it and needs a separate
    // version.
    done: ({ plataforma }) =>
      plataforma
        ? [
            `Dejé el aviso para cuando termine ${quoteArg(plataforma)}`,
            `We set up an alert for when ${quoteArg(plataforma)} finishes`,
            `Deixei o aviso para quando terminar ${quoteArg(plataforma)}`,
          ]
        : [
            'Dejé el aviso para cuando termine la actualización',
            'We set up an alert for when the update finishes',
            'Deixei o aviso para quando a atualização terminar',
          ],
    running: [
      'Creando el aviso para cuando termine',
      'Setting up an alert for when it finishes',
      'Criando o aviso para quando terminar',
    ],
  },
  cambiar_aviso: {
    // One tool covers deleting, pausing and resuming, so the order of the checks decides the
    // sentence. Deletion wins over the active flag: `{ borrar: true, activo: false }` reports a
    // deleted alert, not a paused one.
    done: ({ borrar, activo }) => {
      if (borrar) return ['Borré el aviso', 'We deleted the alert', 'Excluí o aviso']
      // Strict comparison keeps a missing `activo` apart from an explicit `false`. With `!activo`,
      // a call that leaves the flag out would be reported as a pause.
      if (activo === false) return ['Pausé el aviso', 'We paused the alert', 'Pausei o aviso']
      // Reached for every remaining call, including one where `activo` is left out, so a new kind
      // of change to an alert needs its own check above this line.
      return ['Reanudé el aviso', 'We resumed the alert', 'Retomei o aviso']
    },
    running: ['Actualizando el aviso', 'Updating the alert', 'Atualizando o aviso'],
  },
  avisar_novedades: {
    // Only an explicit `false` counts as switching the news off; a call without `activar` reads as
    // switching it on. The fixed `running` text avoids taking a side, since it speaks of noting
    // whether the user wants the news.
    done: ({ activar }) =>
      activar === false
        ? [
            'Dejé de avisarte las novedades de BRIVOK',
            'We stopped sending you BRIVOK news',
            'Parei de avisar as novidades do BRIVOK',
          ]
        : [
            'Te voy a avisar las novedades de BRIVOK',
            "We'll send you BRIVOK news",
            'Vou avisar as novidades do BRIVOK',
          ],
    running: [
      'Anotando si querés recibir las novedades',
      'Noting whether you want BRIVOK news',
      'Anotando se você quer receber as novidades',
    ],
  },
  crear_recordatorio: {
    done: ({ texto }) => [
      `Anoté el recordatorio ${quoteArg(texto)}`,
      `We noted the reminder ${quoteArg(texto)}`,
      `Anotei o lembrete ${quoteArg(texto)}`,
    ],
    running: ['Anotando el recordatorio', 'Noting the reminder', 'Anotando o lembrete'],
  },
  ver_recordatorios: {
    // The tool both lists and deletes, and a truthy `borrar` marks the second use. The value is
    // used only as a switch and is not shown, so the sentence says "a reminder" without naming
    // which one.
    done: ({ borrar }) =>
      borrar
        ? ['Borré un recordatorio', 'We deleted a reminder', 'Excluí um lembrete']
        : ['Miré tus recordatorios', 'We checked your reminders', 'Olhei seus lembretes'],
    running: ['Mirando tus recordatorios', 'Checking your reminders', 'Olhando seus lembretes'],
  },
  leer_contexto_chat: {
    done: ['Leí de qué se viene hablando en el chat', 'We caught up on the chat', 'Vi do que estão falando no chat'],
    running: [
      'Leyendo de qué se viene hablando en el chat',
      'Catching up on the chat',
      'Vendo do que estão falando no chat',
    ],
  },
  ver_mensajes_chat: {
    done: ['Leí los mensajes del chat', 'We read the chat messages', 'Li as mensagens do chat'],
    running: ['Leyendo los mensajes del chat', 'Reading the chat messages', 'Lendo as mensagens do chat'],
  },
  citar_mensaje_chat: {
    done: ['Cité un mensaje del chat', 'We quoted a message from the chat', 'Citei uma mensagem do chat'],
    running: ['Citando un mensaje del chat', 'Quoting a message from the chat', 'Citando uma mensagem do chat'],
  },
  ver_participantes_chat: {
    done: ['Miré quiénes están en el chat', 'We checked who is in the chat', 'Olhei quem está no chat'],
    running: ['Mirando quiénes están en el chat', 'Checking who is in the chat', 'Olhando quem está no chat'],
  },
  conservar_lista_chat: {
    done: ['Guardé la lista del chat', 'We saved the list from the chat', 'Salvei a lista do chat'],
    running: ['Guardando la lista del chat', 'Saving the list from the chat', 'Salvando a lista do chat'],
  },
  mencionar_en_respuesta: {
    done: ['Mencioné a alguien en la respuesta', 'We mentioned someone in the answer', 'Mencionei alguém na resposta'],
    running: [
      'Mencionando a alguien en la respuesta',
      'Mentioning someone in the answer',
      'Mencionando alguém na resposta',
    ],
  },
  elegir_forma_respuesta: {
    done: ['Elegí cómo responder', 'We chose how to answer', 'Escolhi como responder'],
    running: ['Eligiendo cómo responder', 'Choosing how to answer', 'Escolhendo como responder'],
  },
  responder_rapido: {
    done: ['Te di una respuesta rápida', 'We gave you a quick answer', 'Dei uma resposta rápida'],
    running: ['Preparando una respuesta rápida', 'Preparing a quick answer', 'Preparando uma resposta rápida'],
  },
  palabra_de_grupo: {
    done: ({ quitar, palabra }) =>
      quitar
        ? [
            `Saqué la palabra ${quoteArg(palabra, 'clave')} del grupo`,
            `We removed ${quoteArg(palabra, 'the keyword')} from the group`,
            `Tirei a palavra ${quoteArg(palabra, 'combinada')} do grupo`,
          ]
        : [
            `Respondo en el grupo cuando digan ${quoteArg(palabra, 'la palabra clave')}`,
            `We answer in the group when someone says ${quoteArg(palabra, 'the keyword')}`,
            `Respondo no grupo quando disserem ${quoteArg(palabra, 'a palavra combinada')}`,
          ],
    running: [
      'Anotando cuándo responder en el grupo',
      'Noting when to answer in the group',
      'Anotando quando responder no grupo',
    ],
  },
  personalidad_del_grupo: {
    // A non-empty list of operations means something was noted about the group; an empty one means
    // it was only looked up. Testing `operaciones` directly would not do, because an empty array
    // is truthy in JavaScript and would be reported as a change.
    done: ({ operaciones }) =>
      asList(operaciones).length
        ? ['Anoté cómo es este grupo', 'We noted how this group is', 'Anotei como é este grupo']
        : ['Miré cómo es este grupo', 'We checked how this group is', 'Olhei como é este grupo'],
    running: ['Mirando cómo es este grupo', 'Getting to know this group', 'Olhando como é este grupo'],
  },
}
