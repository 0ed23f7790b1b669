/*
 * Shows an activity's due date as a pill whose tone and label depend on how urgent the activity is
 * on the given day, and shows nothing for an activity without a due date.
 */
import { joinWithDots } from '#base/text.ts'
import type { CrmActivity } from '#core/api/crm.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { urgencyOf } from './pipelineRules.ts'

const URGENCY_STYLES = { overdue: ['bad', 'Vencida'], today: ['warn', 'Hoy'], calm: ['neutral', ''] } as const

export function DuePill({ activity, today }: { activity: CrmActivity; today: string }) {
  if (!activity.dueDate) return null
  // An activity without an urgency is drawn as calm, in a neutral tone.
  const [tone, label] = URGENCY_STYLES[urgencyOf(activity, today) ?? 'calm']
  return (
    <Pill tone={tone} className="tabular-nums">
      {joinWithDots(label, formatDate(activity.dueDate))}
    </Pill>
  )
}
