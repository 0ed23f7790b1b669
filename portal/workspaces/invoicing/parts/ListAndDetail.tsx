import { type ReactNode, useEffect, useRef } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import type { SelectedRecord } from './useSelectedRecord.ts'

export const useIsWideWindow = (minWidthPx = 1280) => useMediaQuery(`(width >= ${minWidthPx}px)`)

type Props = {
  choice: SelectedRecord
  /**
   * Whether an action on the selected record is running. If its button disappears afterwards, the focus moves to the
   * detail.
   */
  busy?: boolean
  sideBySide: boolean
  listWidth: number
  list: ReactNode
  /**
   * The label of the back button in the single-column layout. If undefined, the list stays above the detail instead.
   */
  backLabel?: string
  /** The text in place of the detail while nothing is selected. */
  placeholder: string
  /**
   * The title of the placeholder. With a title, the single-column layout also shows the placeholder, below the list.
   */
  placeholderTitle?: string
  children: (id: string) => ReactNode
}

export function ListAndDetail(props: Props) {
  const {
    choice,
    busy = false,
    sideBySide,
    listWidth,
    list,
    backLabel,
    placeholder,
    placeholderTitle,
    children,
  } = props
  const { id, key } = choice
  const [listBox, detailBox] = [useRef<HTMLDivElement>(null), useRef<HTMLDivElement>(null)]
  const back = !sideBySide && id && backLabel

  // If list and detail share one column, move the focus to the part that the user has opened. The clicked element may
  // be hidden now, or the detail may be below a long list, out of view.
  const lastKey = useRef(key)
  useEffect(() => {
    if (lastKey.current !== key && !sideBySide) (id ? detailBox : listBox).current?.focus()
    lastKey.current = key
  })
  useRestoreFocusAfterBusy(busy, detailBox)

  return (
    <div
      style={sideBySide ? { gridTemplateColumns: `${listWidth}px minmax(0, 1fr)` } : undefined}
      className={classNames('grid grid-cols-1 gap-3.5', id && 'items-start print:block')}
    >
      <div
        ref={listBox}
        tabIndex={-1}
        hidden={Boolean(back)}
        className={classNames('outline-none', id && 'print:hidden')}
      >
        <ErrorBoundary>{list}</ErrorBoundary>
      </div>
      <div ref={detailBox} tabIndex={-1} className="@container grid scroll-mt-4 grid-cols-1 gap-3.5 outline-none">
        {back && (
          <ActionButton onClick={() => choice.choose(undefined)} className="justify-self-start print:hidden">
            <ArrowLeftIcon />
            {back}
          </ActionButton>
        )}
        {id ? (
          <ErrorBoundary key={key}>{children(id)}</ErrorBoundary>
        ) : (
          <Card hidden={Boolean(backLabel) && !sideBySide && !placeholderTitle} className="grid">
            <EmptyState>
              {placeholderTitle && <h2 className="mb-1 font-semibold text-card text-ink">{placeholderTitle}</h2>}
              {placeholder}
            </EmptyState>
          </Card>
        )}
      </div>
    </div>
  )
}
