/*
 * Supplies the wording around sending a chat message: the assistant is still answering, the text
 * could not be read, an attachment changed, or waiting messages are paused. Each id holds three
 * strings in a fixed order, Spanish, English, Portuguese. Swapping two of them still gives valid
 * strings, so a type check would not notice.
 */
import { defineTexts } from '../translate.ts'

/**
 * The three queue texts give different causes for a pause: messages left unsent, a question
 * waiting for the user's answer, and a failed last message. Keep them apart, since each asks
 * something else of the user. {name} already stands between quotation marks in each language, so a
 * value with its own quotes would show them twice.
 */
export const sendingTexts = defineTexts({
  own: {
    'send.busy': [
      'Todavía estoy respondiendo. Enviá tu mensaje cuando termine.',
      "I'm still answering. Send your message when I finish.",
      'Ainda estou respondendo. Envie sua mensagem quando eu terminar.',
    ],
    'send.unreadable': ['No pudimos leer tu mensaje. Escribilo de nuevo.', "We couldn't read your message. Write it again.", 'Não foi possível ler sua mensagem. Escreva de novo.'],
    'send.went_on': [
      'Hay mensajes más nuevos en esta conversación. Miralos antes de pedirlo de nuevo.',
      'There are newer messages in this conversation. Look at them before you ask again.',
      'Há mensagens mais novas nesta conversa. Veja-as antes de pedir de novo.',
    ],
    'send.file_changed': [
      '"{name}" cambió desde que lo adjuntaste, o es una carpeta. Quitalo y adjuntá de nuevo los archivos.',
      '"{name}" has changed since you attached it, or is a folder. Remove it and attach the files again.',
      '"{name}" mudou desde que você o anexou, ou é uma pasta. Remova e anexe os arquivos de novo.',
    ],
    'send.leaving': ['Enviando…', 'Sending…', 'Enviando…'],
    'send.queue_recovered': ['En pausa: estos mensajes quedaron sin enviar', 'Paused: these messages were not sent', 'Em pausa: estas mensagens não foram enviadas'],
    'send.recovered_no_files': ['Te guardamos el texto; volvé a adjuntar los archivos.', 'We kept the text; attach the files again.', 'Guardamos o texto; anexe os arquivos de novo.'],
    'send.queue_asked': ['En pausa hasta que respondas', 'Paused until you answer', 'Em pausa até você responder'],
    'send.queue_paused': ['En pausa porque el último mensaje no se pudo enviar', 'Paused because the last message could not be sent', 'Em pausa porque a última mensagem não pôde ser enviada'],
  },
})
