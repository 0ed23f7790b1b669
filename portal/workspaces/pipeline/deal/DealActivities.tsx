/*
 * Shows the follow-up section of one deal: the form for a new activity, if the user may edit, and
 * below it the activities already recorded. The list is rendered in the order received and without
 * filtering, so the caller must pass only this deal's activities.
 */
import type { CrmActivity, CrmDeal } from '#core/api/crm.ts'
import { DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { activityKindLabel } from '#workspaces/shared/crm.ts'
import { type ActivityDraft, ActivityForm } from './ActivityForm.tsx'

/**
 * The draft must already hold this deal's id. The form gets only the customer from here, and
 * without a list of deals it sends the draft's deal id unchanged and asks for an owner instead.
 */
type Props = { deal: CrmDeal; activities: readonly CrmActivity[]; canEdit: boolean; draft: ActivityDraft }

export function DealActivities({ deal, activities, canEdit, draft }: Props) {
  return (
    <div className="border-t pt-5.5">
      <DetailSection title="Seguimiento de esta oportunidad">
        <div className="grid grid-cols-1 gap-4">
          {canEdit && <ActivityForm draft={draft} defaultCustomerId={deal.customerId} />}
          {activities.length === 0 && (
            <p className="text-compact text-muted">Aún no hay notas ni tareas registradas para esta oportunidad.</p>
          )}
          <ul className="wrap-anywhere divide-y text-compact empty:hidden">
            {activities.map(({ id, kind, title, dueDate, body }) => (
              <li key={id} className="py-2.5">
                <div className="flex justify-between gap-3">
                  <span className="font-semibold">{`${activityKindLabel(kind)} · ${title}`}</span>
                  {dueDate && <span className="figures shrink-0 text-muted">{formatDate(dueDate)}</span>}
                </div>
                {body && <p className="text-muted">{body}</p>}
              </li>
            ))}
          </ul>
        </div>
      </DetailSection>
    </div>
  )
}
