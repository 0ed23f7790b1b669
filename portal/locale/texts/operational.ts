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
    'op.repeat_title': ['Quizás ya esté registrado', 'It may be recorded already', 'Talvez já esteja registrado'],
    'op.repeat_message': [
      'El intento anterior quedó sin respuesta. Si ya figura en los datos, no lo repitas. Si falta, o si esto es otra cosa, registralo.',
      'The last attempt got no answer. If it is in the data already, do not repeat it. If it is missing, or this is something else, record it.',
      'A última tentativa ficou sem resposta. Se já aparece nos dados, não a repita. Se falta, ou se isto é outra coisa, registre.',
    ],
    'op.repeat': ['Registrar', 'Record it', 'Registrar'],
    'op.read_first': ['Para seguir, primero tenemos que volver a leerlos.', 'To go on, we first have to read it again.', 'Para continuar, primeiro precisamos lê-los novamente.'],
    'op.read_again': ['Volver a leer', 'Read again', 'Ler novamente'],
  },
})
