import { getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { MessagePart, ResendOrigin } from '#conversations/messageTypes.ts'
import { regenerateLast } from '#conversations/sending.ts'
import type { Approval } from '#core/api/workRecords.ts'
import { queryClient } from '#core/queryClient.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { getLanguage } from '#locale/language.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { textsIn } from '#locale/translate.ts'
import { gatherAppliedChanges } from '../cards/gatherAppliedChanges.ts'
import { allResultsOf, effectiveCommand, successfulSteps, type ToolResult } from '../results/toolResult.ts'

/** Commands that create draft invoices. Unlike other changes, these drafts are not listed in the answer. */
const DRAFT_COMMANDS = ['preparar_comprobante', 'duplicar_comprobante', 'crear_nota', 'crear_borradores_lote']

/**
 * Whether the result asked for an approval that the user has given, and the approved action has not failed. The query
 * cache contains the current state of the approval.
 */
function wasApproved({ card, aprobacion, estado }: ToolResult) {
  const state = queryClient.getQueryData<Approval>(['approval', aprobacion])?.estado ?? estado
  return card === 'aprobacion' && (state === 'ejecutando' || state === 'ejecutada')
}

function hasChangedRecords(parts: MessagePart[]) {
  const steps = successfulSteps(parts)
  return (
    gatherAppliedChanges(parts).some(({ hecho }) => hecho) ||
    steps.some((step) => DRAFT_COMMANDS.includes(effectiveCommand(step)) || allResultsOf(step).some(wasApproved))
  )
}

/**
 * Asks for a confirmation if the answer to be replaced has changed records. These changes stay, and the agent may make
 * them a second time.
 */
export async function confirmAnswerReplacement(conversationId: string): Promise<boolean> {
  const { messages } = getConversation(conversationId)
  const question = messages.findLast(isUserMessage)
  const answer = messages.slice(messages.findLastIndex(isUserMessage) + 1)
  const parts = answer.flatMap((message) => (message.role === 'assistant' ? message.parts : []))
  if (!hasChangedRecords(parts)) return true
  const t = textsIn(getLanguage(), chatTexts, messageTexts)
  const confirmed = await confirmDialog({
    title: t('msg.changed_title'),
    message: t('msg.changed'),
    confirm: t('chat.aviso.pedir'),
  })
  return confirmed && getConversation(conversationId).messages.findLast(isUserMessage)?.id === question?.id
}

export async function regenerateAnswer(conversationId: string, origin: ResendOrigin) {
  if (await confirmAnswerReplacement(conversationId)) await regenerateLast(conversationId, origin)
}
