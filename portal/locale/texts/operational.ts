import { defineTexts } from '../translate.ts'

export const operationalTexts = defineTexts({
  own: {
    'op.refresh': ['Actualizar', 'Refresh', 'Atualizar'],
    'op.dismiss_error': ['Cerrar error', 'Dismiss error', 'Fechar erro'],
    'op.form_lost': ['Lo que escribiste en el formulario se va a perder.', 'What you typed into the form will be lost.', 'O que você digitou no formulário será perdido.'],
    'op.figures_failed': ['No pudimos cargar el resumen.', 'We could not load the summary.', 'Não conseguimos carregar o resumo.'],
    'op.unexpected_answer': ['El servidor envió una respuesta que no pudimos leer.', 'The server sent an answer that we could not read.', 'O servidor enviou uma resposta que não conseguimos ler.'],
    'op.no_answer': ['No recibimos la respuesta del servidor.', 'No answer came from the server.', 'Não recebemos a resposta do servidor.'],
    'op.maybe_done': [
      'La operación pudo haberse registrado igual: revisá los datos antes de repetirla.',
      'It may have been recorded anyway: check the data before you repeat it.',
      'A operação pode ter sido registrada mesmo assim: confira os dados antes de repeti-la.',
    ],
    'op.repeat_title': ['¿Registrarlo otra vez?', 'Record it again?', 'Registrar de novo?'],
    'op.repeat_message': [
      'El último intento quedó sin respuesta y pudo haberse registrado. Si ya figura en los datos, quedaría dos veces.',
      'The last attempt got no answer and may have been recorded. If it is in the data already, it would be there twice.',
      'A última tentativa ficou sem resposta e pode ter sido registrada. Se já aparece nos dados, ficaria duas vezes.',
    ],
    'op.repeat': ['Registrar otra vez', 'Record it again', 'Registrar de novo'],
    'op.read_first': ['Para seguir, primero tenemos que volver a leerlos.', 'To go on, we first have to read it again.', 'Para continuar, primeiro precisamos lê-los novamente.'],
    'op.read_again': ['Volver a leer', 'Read again', 'Ler novamente'],
  },
})
