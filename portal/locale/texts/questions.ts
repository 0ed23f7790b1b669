import { defineTexts } from '../translate.ts'

export const questionTexts = defineTexts({
  keys: {
    'ask.una': ['Elegí una opción', 'Pick one', 'Escolha uma opção'],
    'ask.varias': ['Podés elegir más de una', 'You can pick more than one', 'Você pode escolher mais de uma'],
    'ask.answered': ['Respondiste', 'You answered', 'Você respondeu'],
    'q.otra': ['Otra respuesta…', 'Another answer…', 'Outra resposta…'],
    'q.enviar': ['Enviar respuestas', 'Send answers', 'Enviar respostas'],
    'q.faltan': ['Respondé todas para seguir', 'Answer them all to continue', 'Responda todas para continuar'],
    'plan.de': ['de', 'of', 'de'],
    'plan.aprobar': ['Hacelo así', 'Go ahead', 'Faça assim'],
    'plan.aprobado_msg': ['Dale, hacelo así.', 'Yes, go ahead.', 'Pode fazer assim.'],
    'plan.o_cambios': ['o escribí qué cambiarías', 'or write what you would change', 'ou escreva o que você mudaria'],
  },
  own: {
    'ask.dock': ['Preguntas para continuar', 'Questions to continue', 'Perguntas para continuar'],
    'ask.dock_one': ['Una pregunta para seguir', 'A question to continue', 'Uma pergunta para continuar'],
    'ask.dock_several': ['Preguntas para seguir', 'Questions to continue', 'Perguntas para continuar'],
    'ask.waiting': ['Esperando tu respuesta', 'Waiting for your answer', 'Aguardando sua resposta'],
    'ask.not_sent': ['No pudimos enviar la respuesta.', 'Could not send the answer.', 'Não foi possível enviar a resposta.'],
    'plan.waiting': ['Esperando tu aprobación', 'Waiting for your approval', 'Aguardando sua aprovação'],
    'plan.hecho': ['Completado', 'Completed', 'Concluído'],
    'plan.cancelado': ['Omitido', 'Skipped', 'Ignorado'],
    'plan.en_curso': ['En curso', 'In progress', 'Em andamento'],
    'plan.pendiente': ['Pendiente', 'Pending', 'Pendente'],
  },
})
