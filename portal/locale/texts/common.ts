import { defineTexts } from '../translate.ts'

export const commonTexts = defineTexts({
  keys: {
    'c.entendido': ['Entendido', 'Got it', 'Entendi'],
    'c.cancelar': ['Cancelar', 'Cancel', 'Cancelar'],
    'c.enviar': ['Enviar', 'Send', 'Enviar'],
    'c.guardar': ['Guardar', 'Save', 'Salvar'],
    'c.cerrar': ['Cerrar', 'Close', 'Fechar'],
    'c.atras': ['Atrás', 'Back', 'Voltar'],
    'c.reintentar': ['Reintentar', 'Retry', 'Tentar de novo'],
    'c.descargar': ['Descargar', 'Download', 'Baixar'],
    'c.copiar': ['Copiar', 'Copy', 'Copiar'],
    'c.copiado': ['Copiado', 'Copied', 'Copiado'],
    'c.listo': ['Listo', 'Done', 'Pronto'],
    'c.cancelar_accion': ['Cancelar', 'Cancel', 'Cancelar'],
    'c.editar': ['Editar mensaje', 'Edit message', 'Editar mensagem'],
    'c.regenerar': ['Regenerar respuesta', 'Regenerate response', 'Gerar resposta de novo'],
    'c.editar_titulo': ['Nuevo nombre', 'New name', 'Novo nome'],
  },
  own: {
    'c.cargando': ['Cargando…', 'Loading…', 'Carregando…'],
    'c.guardando': ['Guardando…', 'Saving…', 'Salvando…'],
    'c.volver_intentar': ['Volver a intentar', 'Try again', 'Tentar novamente'],
    'c.fallo': ['No pudimos completar la operación.', 'We could not complete the operation.', 'Não conseguimos concluir a operação.'],
    'c.sin_conexion': [
      'No hay conexión con el servidor. Revisá tu internet y volvé a intentar.',
      'The server cannot be reached. Check your internet connection and try again.',
      'Sem conexão com o servidor. Verifique sua internet e tente novamente.',
    ],
    'c.conexion_lenta': ['Seguimos intentando. Revisá tu conexión.', 'Still trying. Check your connection.', 'Continuamos tentando. Verifique sua conexão.'],
    'c.actualizando': [
      'Estamos actualizando BRIVOK. Probá de nuevo en unos segundos.',
      'We are updating BRIVOK. Try again in a few seconds.',
      'Estamos atualizando o BRIVOK. Tente novamente em alguns segundos.',
    ],
    'c.demora': ['La consulta está tardando demasiado. Volvé a intentar.', 'This is taking too long. Try again.', 'A consulta está demorando demais. Tente novamente.'],
    'c.copiar_fallo': ['No se pudo copiar.', 'Could not copy.', 'Não foi possível copiar.'],
  },
})
