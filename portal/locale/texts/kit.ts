import { defineTexts } from '../translate.ts'

export const kitTexts = defineTexts({
  keys: {
    'dlg.confirm': ['Confirmar', 'Confirm', 'Confirmar'],
    'dlg.cancel': ['Cancelar', 'Cancel', 'Cancelar'],
  },
  own: {
    'act.repeat_title': ['Quizás ya esté hecho', 'This may already be done', 'Talvez já esteja feito'],
    'act.repeat_lost': ['No sabemos si el intento anterior funcionó.', 'We do not know whether the last attempt worked.', 'Não sabemos se a última tentativa funcionou.'],
    'act.repeat_look': [
      'Fijate si ya quedó hecho. Si ya está, no lo repitas. Si no, o si esto es otra cosa, seguí.',
      'Check whether it has been done. If it has, do not repeat it. If not, or if this is something else, go ahead.',
      'Confira se já foi feito. Se já foi, não repita. Se não, ou se isto é outra coisa, continue.',
    ],
    'act.repeat': ['Ya me fijé, seguir', 'I checked, go ahead', 'Já conferi, continuar'],
    'leave.title': ['Descartar cambios sin guardar', 'Discard unsaved changes', 'Descartar alterações não salvas'],
    'leave.typed': ['Lo que escribiste en el formulario se va a perder.', 'What you typed into the form will be lost.', 'O que você digitou no formulário será perdido.'],
    'leave.saving': ['Todavía se está guardando', 'Still being saved', 'Ainda está sendo salvo'],
    'leave.goes_on': [
      'Si salís ahora, igual lo seguimos guardando. Antes de repetirlo, fijate si ya quedó guardado.',
      'If you leave now, we still go on saving it. Before you repeat it, check whether it was saved.',
      'Se você sair agora, continuamos salvando mesmo assim. Antes de repetir, confira se já foi salvo.',
    ],
    'leave.anyway': ['Salir de todos modos', 'Leave anyway', 'Sair mesmo assim'],
    'leave.kept': [
      'Todavía tenemos lo que estabas escribiendo en esta pantalla. Fijate si ya quedó registrado: si está, descartalo; si no, recuperalo.',
      'We still have what you were typing on this screen. Check whether it has already been recorded: if so, discard it; if not, bring it back.',
      'Ainda temos o que você estava digitando nesta tela. Confira se já foi registrado: se foi, descarte; se não, recupere.',
    ],
    'leave.resume': ['Recuperarlo', 'Bring it back', 'Recuperar'],
    'leave.drop': ['Descartarlo', 'Discard it', 'Descartar'],
    'leave.elsewhere': [
      'En otra pestaña o ventana hay cambios sin guardar. Al cerrar la sesión se pierden.',
      'Another tab or window has unsaved changes. Logging out discards them.',
      'Outra aba ou janela tem alterações não salvas. Ao sair, elas se perdem.',
    ],
    'leave.discard': ['Descartar cambios', 'Discard changes', 'Descartar alterações'],
    'kit.clear_search': ['Limpiar búsqueda', 'Clear search', 'Limpar busca'],
    'kit.updating': ['Actualizando datos…', 'Updating data…', 'Atualizando dados…'],
    'kit.loading_table': ['Cargando tabla…', 'Loading table…', 'Carregando tabela…'],
    'kit.loading_section': ['Cargando sección…', 'Loading section…', 'Carregando seção…'],
    'kit.load_failed': ['No pudimos cargar los datos.', 'We could not load the data.', 'Não conseguimos carregar os dados.'],
    'kit.not_refreshed': [
      'No pudimos actualizar los datos. Estás viendo los últimos que teníamos.',
      'We could not refresh the data. You are seeing the latest we had.',
      'Não conseguimos atualizar os dados. Você está vendo os últimos que tínhamos.',
    ],
    'kit.draw_failed': ['No pudimos mostrar esta parte.', 'We could not show this part.', 'Não conseguimos mostrar esta parte.'],
    'kit.module_failed': ['No pudimos cargar esta parte.', 'We could not load this part.', 'Não conseguimos carregar esta parte.'],
    'kit.reload': ['Volver a cargar la página', 'Reload the page', 'Recarregar a página'],
    'kit.dismiss': ['Cerrar aviso', 'Dismiss notice', 'Fechar aviso'],
  },
})
