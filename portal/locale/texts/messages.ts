import { defineTexts } from '../translate.ts'

export const messageTexts = defineTexts({
  own: {
    'msg.fork': ['Continuar en una conversación nueva', 'Continue in a new chat', 'Continuar em uma nova conversa'],
    'msg.needs_input': ['Necesita tu respuesta', 'Needs your input', 'Precisa da sua resposta'],
    'msg.ready': ['Respuesta lista', 'Answer ready', 'Resposta pronta'],
    'msg.took': ['Tardó {d}', 'Took {d}', 'Levou {d}'],
    'msg.compacted': ['Resumí lo anterior para seguir', 'I summarized the earlier thread to continue', 'Resumi o que veio antes para continuar'],
    'msg.excerpt': ['Vista abreviada', 'Shortened view', 'Visão resumida'],
    'msg.read_whole': ['Leer respuesta completa', 'Read full response', 'Ler resposta completa'],
    'msg.show_less': ['Ver menos', 'Show less', 'Ver menos'],
    'msg.discard': ['Descartar', 'Discard', 'Descartar'],
    'msg.changed_title': ['Esta respuesta ya hizo cambios', 'This answer has already made changes', 'Esta resposta já fez alterações'],
    'msg.changed': [
      'Los cambios quedan hechos. Si lo pedís de nuevo, pueden hacerse dos veces.',
      'The changes stay. If you ask again, they may be made twice.',
      'As alterações permanecem. Se você pedir de novo, elas podem ser feitas duas vezes.',
    ],

    // The work timeline
    'msg.preparing': ['Preparando la respuesta…', 'Preparing the answer…', 'Preparando a resposta…'],
    'msg.worked': ['Trabajó · {count}', 'Worked · {count}', 'Trabalhou · {count}'],
    'msg.worked_for': ['Trabajó {d} · {count}', 'Worked for {d} · {count}', 'Trabalhou {d} · {count}'],
    'msg.stalled': ['Sin novedades hace {m} min', 'Nothing new for {m} min', 'Sem novidades há {m} min'],
    'msg.retry': ['Reintento ({attempt} de {max}) en {wait} · {reason}', 'Retry ({attempt} of {max}) in {wait} · {reason}', 'Nova tentativa ({attempt} de {max}) em {wait} · {reason}'],
    'msg.retry_busy': ['el proveedor está ocupado', 'the provider is busy', 'o provedor está ocupado'],
    'msg.retry_down': ['el proveedor no responde', 'the provider is not responding', 'o provedor não responde'],
    'msg.retry_dropped': ['se cortó la conexión', 'the connection dropped', 'a conexão caiu'],

    // Formatted text
    'msg.table': ['Tabla de la respuesta', 'Response table', 'Tabela da resposta'],
    'msg.resize_column': ['Ajustar el ancho de la columna', 'Resize column width', 'Ajustar a largura da coluna'],
    'msg.diagram': ['Diagrama', 'Diagram', 'Diagrama'],

    // Results of the steps
    'msg.load_failed': ['No se pudo cargar esto.', "Couldn't load this.", 'Não foi possível carregar isto.'],
    'msg.unreadable': ['No pudimos mostrar esta parte de la conversación.', "We couldn't show this part of the conversation.", 'Não foi possível mostrar esta parte da conversa.'],
    'msg.change_applied': ['Cambio aplicado', 'Change applied', 'Alteração aplicada'],
    'msg.secure_form': [
      'Formulario seguro de la conexión: se completa arriba del chat.',
      'Secure connection form: it is completed above the chat.',
      'Formulário seguro da conexão: é preenchido acima do chat.',
    ],
    'msg.batch_counts': [
      '{total} {total|fila|filas} · {prepared} {prepared|borrador preparado|borradores preparados} · {issues} por corregir',
      '{total} {total|row|rows} · {prepared} {prepared|draft|drafts} prepared · {issues} {issues|needs|need} review',
      '{total} {total|linha|linhas} · {prepared} {prepared|rascunho preparado|rascunhos preparados} · {issues} a corrigir',
    ],
    'msg.batch_open': ['Revisar lote y ver avance', 'Review batch and progress', 'Revisar lote e ver andamento'],
    'msg.preview': ['Vista previa', 'Preview', 'Pré-visualização'],
    'msg.invoice_preview': ['Vista previa de factura', 'Invoice preview', 'Pré-visualização da nota fiscal'],
    'msg.preview_loading': ['Preparando la vista previa…', 'Preparing the preview…', 'Preparando a pré-visualização…'],
    'msg.account_missing': [
      'Falta elegir la cuenta de cobro de tu empresa en Facturación → Configuración.',
      'Choose your company payment account in Invoicing → Settings.',
      'Falta escolher a conta de recebimento da sua empresa em Facturación → Configuración.',
    ],
    'msg.design_in_use': ['Este formato ya está en uso.', 'This format is already in use.', 'Este formato já está em uso.'],
    'msg.chart_example': ['Ejemplo sin datos de tu empresa', 'Example without company data', 'Exemplo sem dados da sua empresa'],
    'msg.chart_loading': ['Preparando el gráfico…', 'Preparing chart…', 'Preparando o gráfico…'],
    'msg.canvas_loading': ['Preparando el canvas…', 'Preparing the canvas…', 'Preparando o canvas…'],
  },
})
