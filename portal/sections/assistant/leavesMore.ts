import type { MessagePart } from '#conversations/messageTypes.ts'
import { chooseView } from '#messages/results/chooseView.ts'
import { hiddenPartsMap, presentedSteps } from '#messages/results/hiddenParts.ts'
import { cardKindOf } from '#messages/results/subjects.ts'
import { presentationsOf, successfulSteps } from '#messages/results/toolResult.ts'

/** These stand in the small reply itself, above the composer or on the screen behind. */
const SEEN_HERE = [
  'answeredQuestion',
  'secureForm',
  'designApproval',
  'reconciliation',
  'widget',
  'section',
  'template',
]
const CARDS_SEEN_HERE = ['conciliacion', 'aprobacion']

/** Whether the answer holds something to see that only the transcript draws, such as a file or a mail to send. */
export function leavesMore(parts: MessagePart[]): boolean {
  const hidden = hiddenPartsMap(parts)
  return successfulSteps(parts)
    .filter((step) => !hidden.has(step))
    .flatMap((step) => (presentationsOf(step).length ? presentedSteps(step) : [step]))
    .some((step) => {
      const view = chooseView(step, false)
      if (view === 'card') return !CARDS_SEEN_HERE.includes(cardKindOf(step) ?? '')
      return view !== undefined && !SEEN_HERE.includes(view)
    })
}
