/*
 * Supplies the wording around a conversation with the assistant: opening and closing it, its
 * loading and empty states, and the panel that holds it. The rows hold Spanish, English and
 * Portuguese in that order.
 */
import { defineTexts } from '../translate.ts'

/**
 * The prefix "assist." occurs in both halves. Under keys it must match the shared vocabulary
 * completely, and under own it may hold only names which that vocabulary lacks; if a name such as
 * "assist.new" is added to the inventory, its row has to move from own to keys.
 * "assist.list_failed" joins the failure and the invitation to try again in one text, so it needs
 * no separate retry label.
 */
export const assistantTexts = defineTexts({
  keys: {
    'assist.transcript': ['Conversación', 'Conversation', 'Conversa'],
    'assist.region': ['Conversación del asistente', 'Conversation with the assistant', 'Conversa do assistente'],
    'assist.show': ['Ver conversación', 'Show conversation', 'Ver conversa'],
    'assist.hide': ['Cerrar conversación', 'Close conversation', 'Fechar conversa'],
    'assist.no_text': ['La respuesta no trajo texto.', 'The reply came without text.', 'A resposta veio sem texto.'],
    'assist.open_chat': ['Abrir en el chat', 'Open in the chat', 'Abrir no chat'],
    'assist.loading': ['Cargando conversación…', 'Loading conversation…', 'Carregando conversa…'],
    'assist.empty': ['Todavía no hay mensajes en esta sección.', 'There are no messages here yet.', 'Ainda não há mensagens nesta seção.'],
  },
  own: {
    'assist.dock': ['Asistente', 'Assistant', 'Assistente'],
    'assist.reply': ['Respuesta del asistente', 'The assistant’s reply', 'Resposta do assistente'],
    'assist.whole': ['Ver respuesta completa', 'See the whole reply', 'Ver resposta completa'],
    'assist.new': ['Nueva conversación', 'New conversation', 'Nova conversa'],
    'assist.list': ['Conversaciones de esta sección', 'Conversations in this section', 'Conversas desta seção'],
    'assist.list_failed': [
      'No pudimos cargar las conversaciones anteriores. Volver a intentar',
      'We could not load the earlier conversations. Try again',
      'Não foi possível carregar as conversas anteriores. Tentar de novo',
    ],
    'assist.expand': ['Ampliar panel', 'Expand panel', 'Ampliar painel'],
    'assist.normal_size': ['Tamaño normal', 'Normal size', 'Tamanho normal'],
  },
})
