import { defineTexts } from '../translate.ts'

export const sendingTexts = defineTexts({
  own: {
    'send.busy': [
      'Todavía estoy respondiendo. Enviá tu mensaje cuando termine.',
      "I'm still answering. Send your message when I finish.",
      'Ainda estou respondendo. Envie sua mensagem quando eu terminar.',
    ],
    'send.recovered': ['Te lo guardamos acá.', 'We kept it here for you.', 'Guardamos o texto aqui para você.'],
    'send.recovered_no_files': ['Te guardamos el texto; volvé a adjuntar los archivos.', 'We kept the text; attach the files again.', 'Guardamos o texto; anexe os arquivos de novo.'],
    'send.queue_paused': ['En pausa porque el último mensaje no se pudo enviar', 'Paused because the last message could not be sent', 'Em pausa porque a última mensagem não pôde ser enviada'],
  },
})
