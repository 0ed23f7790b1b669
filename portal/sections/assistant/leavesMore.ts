import type { MessagePart } from '#conversations/messageTypes.ts'
import { chooseView } from '#messages/results/chooseView.ts'
import { hiddenPartsMap, presentedSteps } from '#messages/results/hiddenParts.ts'
import { cardKindOf } from '#messages/results/subjects.ts'
import { idText, outcomeOf, presentationsOf, successfulSteps } from '#messages/results/toolResult.ts'

/** These stand in the small reply itself, or above the composer. */
const SEEN_HERE = ['answeredQuestion', 'secureForm', 'designApproval', 'reconciliation']
const CARDS_SEEN_HERE = ['conciliacion', 'aprobacion']

/**
 * Whether the answer holds something to see that only the transcript draws, such as a file or a mail to send.
 * A widget that was placed on the section `behind` the reply is in sight already.
 */
export function leavesMore(parts: MessagePart[], behind: string): boolean {
  const hidden = hiddenPartsMap(parts)
  return successfulSteps(parts)
    .filter((step) => !hidden.has(step))
    .flatMap((step) => (presentationsOf(step).length ? presentedSteps(step) : [step]))
    .some((step) => {
      const view = chooseView(step, false)
      if (view === 'card') return !CARDS_SEEN_HERE.includes(cardKindOf(step) ?? '')
      if (view === 'widget') return idText(outcomeOf(step).r.seccion_id) !== behind
      return view !== undefined && !SEEN_HERE.includes(view)
    })
}
