import { defineTexts } from '../translate.ts'

export const workspaceTexts = defineTexts({
  keys: {
    'workspace.title': ['Espacio de trabajo', 'Workspace', 'Espaço de trabalho'],
    'workspace.close': ['Cerrar el espacio de trabajo', 'Close the workspace', 'Fechar o espaço de trabalho'],
    'workspace.hint': [
      'Los archivos y datos con los que trabaja el asistente. Se conservan entre conversaciones.',
      'The files and data the assistant works with. They persist across conversations.',
      'Os arquivos e dados com que o assistente trabalha. Ficam guardados entre conversas.',
    ],
    'workspace.loading': ['Cargando…', 'Loading…', 'Carregando…'],
    'workspace.empty': ['Todavía no hay archivos en el espacio.', 'There are no files in the workspace yet.', 'Ainda não há arquivos no espaço.'],
    'workspace.download': ['Descargar', 'Download', 'Baixar'],
    'workspace.no_preview': ['No se puede mostrar acá; descargalo para verlo.', 'It cannot be shown here; download it to open it.', 'Não dá para mostrar aqui; baixe para ver.'],
  },
})
