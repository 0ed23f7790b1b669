import { asRecord } from '#base/values.ts'
import type { MessagePart, ToolPart } from '#conversations/messageTypes.ts'
import { chooseView } from '#messages/results/chooseView.ts'
import { hiddenPartsMap, presentedResultsAsSteps } from '#messages/results/hiddenParts.ts'
import { cardKindOf } from '#messages/results/subjects.ts'
import { commandAndResultOf, idAsText, presentedResultsOf, successfulSteps } from '#messages/results/toolResult.ts'

/** Views that the user sees without opening the transcript: in `AssistantWorkPanel` or right above the composer. */
const SHOWN_IN_WORK_PANEL = ['answeredQuestion', 'secureForm', 'designApproval', 'reconciliation']
const CARDS_SHOWN_IN_WORK_PANEL = ['conciliacion', 'aprobacion']
const SHOWN_IN_SECTION = ['widget', 'section', 'template']

/** Returns the id of the section that a step has created, or to which it has added a widget. */
function idOfChangedSection(step: ToolPart) {
  const { r } = commandAndResultOf(step)
  return idAsText(r.seccion_id ?? asRecord(r.seccion).id ?? r.id)
}

/**
 * Returns whether an answer contains something that only the transcript shows, such as a file or a mail to send.
 * Changes to `visibleSection` do not count, because the user already sees that section.
 */
export function hasTranscriptOnlyContent(parts: MessagePart[], visibleSection: string): boolean {
  const hidden = hiddenPartsMap(parts)
  return successfulSteps(parts)
    .filter((step) => !hidden.has(step))
    .flatMap((step) => (presentedResultsOf(step).length ? presentedResultsAsSteps(step) : [step]))
    .some((step) => {
      const view = chooseView(step, false)
      if (view === 'card') return !CARDS_SHOWN_IN_WORK_PANEL.includes(cardKindOf(step) ?? '')
      if (!view || SHOWN_IN_WORK_PANEL.includes(view)) return false
      return !SHOWN_IN_SECTION.includes(view) || idOfChangedSection(step) !== visibleSection
    })
}
