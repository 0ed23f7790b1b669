import { type ReactNode, useEffect, useRef } from 'react'
import { useFocusAfterBusy } from '#base/lostFocus.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import type { Choice } from './useChoice.ts'

export const useSideBySide = (from = 1280) => useMediaQuery(`(width >= ${from}px)`)

type Props = {
  choice: Choice
  /** An action on the chosen record is under way. If it takes its own button away, the keyboard goes on in the detail. */
  busy?: boolean
  sideBySide: boolean
  listWidth: number
  list: ReactNode
  /** The way back where there is one column. Without it the list stays above the detail. */
  backLabel?: string
  /** Stands in the detail's place while nothing is chosen. */
  placeholder: string
  /** With a title it stands under the list in one column too. */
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

  // In one column the button that was pressed is gone, or what it opened lies out of sight.
  const lastKey = useRef(key)
  useEffect(() => {
    if (lastKey.current !== key && !sideBySide) (id ? detailBox : listBox).current?.focus()
    lastKey.current = key
  })
  useFocusAfterBusy(busy, detailBox)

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
