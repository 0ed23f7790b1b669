// The detail page that replaces a pane, and the button that opens it.
import type { ComponentProps, ReactNode } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { type SettingsDetail, setSettingsDetail, useSettingsNav } from '#kit/navStore.ts'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'

/** The detail page that was closed last. The button that opened it takes the focus back when the pane remounts. */
let lastClosedDetail: SettingsDetail | null = null

export function DetailButton({ detail, ...props }: ComponentProps<'button'> & { detail: SettingsDetail }) {
  // This function is new on each render, so React calls it again with null and then with the
  // button. Clearing the stored detail on a match keeps later renders from taking the focus again.
  function restoreFocus(button: HTMLButtonElement | null) {
    // While nothing is stored, the `kind` comparison is already unequal, so `id` is never read
    // from null.
    if (!button || lastClosedDetail?.kind !== detail.kind || lastClosedDetail.id !== detail.id) return
    lastClosedDetail = null
    button.focus()
  }
  // `props` come last, so an `onClick` or `type` from the caller replaces the one set here.
  return (
    <button
      type="button"
      ref={restoreFocus}
      onClick={() => closeFormsAfterConfirmation('settings', () => setSettingsDetail(detail))}
      {...props}
    />
  )
}

/**
 * Moves the focus to the back button on opening, since the button that was pressed disappears with
 * the pane.
 */
export function DetailView({ backLabel, children }: { backLabel: string; children: ReactNode }) {
  const { detail } = useSettingsNav()
  const leave = () =>
    closeFormsAfterConfirmation('settings', () => {
      // Must be stored before the detail is cleared, because the returning buttons read it as they
      // mount. Storing it inside the callback means that a leave which does not go through marks
      // nothing.
      lastClosedDetail = detail
      setSettingsDetail(null)
    })
  return (
    <div className="@container flex flex-col gap-4">
      <ActionButton
        type="button"
        variant="ghost"
        autoFocus
        onClick={leave}
        className="-mt-2 -ml-3 self-start text-muted"
      >
        <ArrowLeftIcon />
        {backLabel}
      </ActionButton>
      {children}
    </div>
  )
}

/** Shows `children` on the left, and `facts` beside them if there is room. */
export function DetailColumns({ facts, children }: { facts?: ReactNode; children: ReactNode }) {
  return (
    <div className="grid @3xl:grid-cols-[minmax(0,1fr)_280px] grid-cols-1 items-start gap-6">
      <div className="flex min-w-0 flex-col gap-4">{children}</div>
      {facts && <div className="flex min-w-0 flex-col gap-3">{facts}</div>}
    </div>
  )
}

export function DetailHeader(props: { tile: ReactNode; name: string; pill?: ReactNode; children: ReactNode }) {
  return (
    <div className="flex items-center gap-4">
      {props.tile}
      <div className="wrap-anywhere min-w-0">
        <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1">
          <h3 className="text-heading">{props.name}</h3>
          {props.pill}
        </div>
        <p className="mt-0.5 text-compact text-muted">{props.children}</p>
      </div>
    </div>
  )
}

export const FACTS_CLASS = 'divide-y divide-line rounded-card border border-line px-4 text-compact'
