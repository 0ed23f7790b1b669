import { defineTexts } from '../translate.ts'

/**
 * The chat's texts that are downloaded with the first screen. The texts of a conversation are in `chat.ts` and are
 * downloaded with it.
 */
export const chatScreenTexts = defineTexts({
  keys: {
    'chat.sin_chat': [
      'No encontramos esta conversación. Quizás la eliminaron o es privada.',
      'We could not find this conversation. It may have been deleted, or it may be private.',
      'Não encontramos esta conversa. Talvez tenha sido excluída ou seja privada.',
    ],
    'chat.test_mode': ['Modo test', 'Test mode', 'Modo de teste'],
    // The panels have more texts, which are downloaded with them.
    'files.open': ['Ver archivos de la conversación', 'Show conversation files', 'Ver arquivos da conversa'],
    'workspace.open': ['Ver el espacio de trabajo', 'Show the workspace', 'Ver o espaço de trabalho'],

    'p.title': ['Propuestas para tu empresa', 'Proposals for your company', 'Propostas para a sua empresa'],
    'p.sub': [
      'Lo que encontramos en tus datos y podemos resolverte ahora, de punta a punta.',
      'What we found in your data and can solve for you now, end to end.',
      'O que encontramos nos seus dados e podemos resolver agora, de ponta a ponta.',
    ],
    'p.resolve': ['Resolverlo', 'Solve it', 'Resolver'],
    'p.later': ['Ahora no', 'Not now', 'Agora não'],
  },
  own: {
    'screen.question': ['¿En qué trabajamos hoy?', 'What are we working on today?', 'No que vamos trabalhar hoje?'],
    'screen.transcript': ['Conversación', 'Conversation', 'Conversa'],
    'find.toggle': ['Buscar en la conversación', 'Search the conversation', 'Buscar na conversa'],
  },
})
