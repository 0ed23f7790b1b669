/*
 * Renders one activity as a list item: its kind, title and due state, then the optional text,
 * customer, deal and owner. Users who can edit also get a button to mark it done and one to delete
 * it, both of which hand the whole activity to the callbacks of the list. When the row goes away,
 * the ref callback decides whether keyboard focus moves on.
 */
import { memo, useId } from 'react'
import type { CrmActivity } from '#core/api/crm.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TrashIcon } from '#locale/brivokUiIcons.ts'
import { activityKindLabel } from '#workspaces/shared/crm.ts'
import { ActivityDoneButton } from '../../shared/ActivityDoneButton.tsx'
import { DuePill } from '../DuePill.tsx'
import { type QuickActions, quickActionButtonProps } from '../useQuickActions.ts'

/**
 * `busy` is the flag of this row alone, not the list of busy ids. With the other props unchanged,
 * the memo then re-renders just the rows whose flag has changed. `today` is passed in so that the
 * rows of a list share one current day.
 */
type Props = Pick<QuickActions, 'toggleDone' | 'remove'> & {
  activity: CrmActivity
  today: string
  canEdit: boolean
  busy: boolean
}

/**
 * Pass this function as the `ref` of a row. If the row is removed while it has keyboard focus, focus moves to a
 * neighbor, so that users can work through the list by keyboard.
 */
const moveFocusOnRemoval = (row: HTMLLIElement) => () => {
  // This runs as the ref's cleanup, while the row still has its siblings. `:focus-visible` limits
  // it to focus that the browser would show, as with keyboard use. The next row is preferred, the
  // previous one serves when the last row goes, and a lone row moves nothing. The callback must
  // keep its identity: an inline function as the ref would make React run the cleanup on
  // re-renders, and focus would jump.
  if (!row.querySelector(':focus-visible')) return
  ;(row.nextElementSibling ?? row.previousElementSibling)?.querySelector('button')?.focus()
}

export const TaskRow = memo(function TaskRow({ activity, today, canEdit, busy, toggleDone, remove }: Props) {
  const { done, title, body, customerName, dealTitle, owner } = activity
  // The buttons have the same labels in each row, so they point to the title by this id to tell
  // assistive technology which activity they act on.
  const titleId = useId()
  return (
    <li ref={moveFocusOnRemoval} className="flex items-start gap-3 px-4.5 py-3 max-sm:px-3">
      {canEdit && (
        <ActivityDoneButton
          done={done}
          aria-describedby={titleId}
          {...quickActionButtonProps(busy, () => toggleDone(activity))}
        />
      )}
      <div className="wrap-anywhere grid min-w-0 flex-1 gap-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <Pill>{activityKindLabel(activity.kind)}</Pill>
          <span id={titleId} className={done ? 'text-muted line-through' : 'font-semibold'}>
            {title}
          </span>
          <DuePill activity={activity} today={today} />
        </div>
        {body && <p className="text-compact">{body}</p>}
        <p className="flex flex-wrap gap-x-4 text-caption text-muted empty:hidden">
          {customerName && <span>Cliente: {customerName}</span>}
          {dealTitle && <span>Oportunidad: {dealTitle}</span>}
          {owner && <span>Resp.: {owner}</span>}
        </p>
      </div>
      {canEdit && (
        <IconButton
          label="Eliminar actividad"
          aria-describedby={titleId}
          {...quickActionButtonProps(busy, () => remove(activity))}
          className="-my-1.25 -mr-1.5 aria-disabled:opacity-40 print:hidden"
        >
          <TrashIcon />
        </IconButton>
      )}
    </li>
  )
})
