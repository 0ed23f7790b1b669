/*
 * Gives the wording for the app's update notice as it moves through checking, downloading, ready
 * to restart, restarting and updated, or ends in an error. Each entry lists Spanish, English and
 * Portuguese in that order.
 */
import { defineTexts } from '../translate.ts'

/**
 * Some states have a title and a separate line of advice: update.ready with update.restart_hint,
 * update.current with update.latest, update.error with update.error_hint. Change such a pair
 * together so the two lines still agree. update.installing tells the user that the app is
 * restarting, so it suits the moment of the restart and not the download. update.progress has no
 * placeholder, so a percentage has to be shown apart from it.
 */
export const updateTexts = defineTexts({
  own: {
    'update.label': ['Actualizaciones', 'Updates', 'Atualizações'],
    'update.updated': ['BRIVOK se actualizó', 'BRIVOK has been updated', 'O BRIVOK foi atualizado'],
    'update.ready': ['Actualización lista', 'Update ready', 'Atualização pronta'],
    'update.downloading': ['Descargando mejoras', 'Downloading improvements', 'Baixando melhorias'],
    'update.installing': ['Reiniciando BRIVOK', 'Restarting BRIVOK', 'Reiniciando o BRIVOK'],
    'update.error': ['No pudimos actualizar', "Couldn't update", 'Não foi possível atualizar'],
    'update.current': ['Estás al día', "You're up to date", 'Você está em dia'],
    'update.checking': ['Buscando mejoras', 'Checking for improvements', 'Buscando melhorias'],
    'update.restart_hint': ['Reiniciá cuando te quede cómodo.', 'Restart when it suits you.', 'Reinicie quando for conveniente.'],
    'update.progress': ['Descarga de actualización', 'Update download', 'Download da atualização'],
    'update.latest': ['Ya tenés las últimas mejoras.', 'You have the latest improvements.', 'Você já tem as últimas melhorias.'],
    'update.error_hint': ['Podés seguir trabajando y volver a intentar.', 'You can keep working and try again.', 'Você pode continuar trabalhando e tentar de novo.'],
    'update.step_failed': ['No pudimos completar este paso. Volvé a intentar.', "Couldn't complete this step. Try again.", 'Não foi possível concluir este passo. Tente de novo.'],
    'update.what_changed': ['Qué cambió', "What's new", 'O que mudou'],
    'update.restart': ['Reiniciar', 'Restart', 'Reiniciar'],
  },
})
