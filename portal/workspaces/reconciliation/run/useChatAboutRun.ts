/*
 * Opens the chat with a prompt about a run by navigating to the root route and passing everything
 * in the router state. `sendFilesToChat` checks the files first and then goes through `ask`, so
 * both ways hand over the same context.
 */
import { useNavigate } from 'react-router'
import { toAttachment } from '#core/chat/attachments.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import type { Workspace } from './useWorkspace.ts'

/** Returns functions that open a new conversation about this run. */
export function useChatAboutRun({ run, entry, otherAction }: Workspace) {
  const t = useReconciliationTexts()
  const navigate = useNavigate()

  function ask(prompt: string, files?: File[]) {
    const contexto = { selecciones: [{ tipo: 'conciliacion', corrida: run.corrida }] }
    void navigate('/', { state: { prompt, files, seccion: t.pair('Conciliación', 'Reconciliation'), contexto } })
  }

  function sendFilesToChat(files: File[]) {
    if (!files.length) return
    // A trial conversion whose results are discarded: it matters only whether one throws. A single
    // rejected file stops the whole batch before any navigation.
    try {
      for (const file of files) toAttachment(file)
    } catch {
      return otherAction.showError(
        t.pair(
          'Uno de los archivos supera el tamaño permitido. Elegí archivos más pequeños.',
          'One file exceeds the supported size. Choose smaller files.',
        ),
      )
    }
    // A run without a history entry leaves the name in the prompt blank.
    const prompt = t.pair(
      'Importá estos archivos para la asociación {name}. Identificá el extracto y el mayor, revisá el período y prepará la conciliación con los importes de la fuente.',
      'Import these files for {name}. Identify the statement and ledger, review the period, and prepare reconciliation from source amounts.',
      { name: entry?.nombre_asociacion ?? '' },
    )
    ask(prompt, files)
  }

  return { ask, sendFilesToChat }
}
