/*
 * Renders the sidebar list and what its rows share: the copy that follows the pointer, the error
 * line and the spoken announcements. `useReorder` supplies the order to show and the handlers that
 * the rows call for drags and key presses. Its callbacks come back here and end in an announcement
 * or an error, each of which clears the other. `useHighlightNewSections` decides which rows carry
 * the mark for new sections.
 */
import { type Ref, useState } from 'react'
import { createPortal } from 'react-dom'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { useArrowKeyNavigation } from '../useArrowKeyNavigation.ts'
import { RemoveItemMenu } from './RemoveItemMenu.tsx'
import { SectionRow } from './SectionRow.tsx'
import type { SidebarItem } from './sidebarItems.ts'
import { useHighlightNewSections } from './useHighlightNewSections.ts'
import { useReorder } from './useReorder.ts'

type GhostProps = { ref: Ref<HTMLDivElement>; item: SidebarItem; origin: DOMRect; compact: boolean }

/**
 * `origin` is the row's box in viewport coordinates, so the copy is `fixed` and placed in the
 * body, where the scrolling list cannot clip it. It must ignore the pointer, because the drag code
 * looks up the row under the pointer and would otherwise find this copy.
 */
function Ghost({ ref, item: { titulo, Icon }, origin: { top, left, width, height }, compact }: GhostProps) {
  return createPortal(
    <div
      ref={ref}
      aria-hidden="true"
      style={{ top, left, width, height }}
      className="pointer-events-none fixed z-popup flex items-center gap-3 rounded-xl bg-surface px-2.5 shadow-float"
    >
      <Icon className="size-5 text-accent" />
      {!compact && <span className="truncate">{titulo}</span>}
    </div>,
    document.body,
  )
}

type Props = {
  items: SidebarItem[]
  savedOrder: string[]
  onSaveOrder(order: string[]): Promise<unknown>
  onNavigate?(): void
  /** Shows only the icons. */
  compact: boolean
}

/** The user's modules and sections, which can be reordered by dragging or with the keyboard. */
export function ReorderableSectionList({ items, savedOrder, onSaveOrder, onNavigate, compact }: Props) {
  const t = useTexts(navTexts)
  const { error, dismiss, showError } = useAction()
  const [announcement, setAnnouncement] = useState('')
  const { highlighted, endHighlight } = useHighlightNewSections(items)

  function announce(news: string) {
    setAnnouncement(news)
    dismiss()
  }
  // The move was announced before it was saved, so the sentence must go when the save fails.
  function onError(failure: unknown) {
    setAnnouncement('')
    showError(failure)
  }

  const { ordered, drag, ghost, startDrag, moveByKey } = useReorder({
    items,
    savedOrder,
    onSaveOrder,
    // This also clears the text when a key changes nothing, such as ArrowUp on the first row.
    onStart: () => announce(''),
    // `index` counts from 0: the second of four rows has index 1 and is announced as place 2 of 4.
    onMoved: ({ titulo }, index) =>
      announce(t('nav.reordenada', { seccion: titulo, puesto: index + 1, total: items.length })),
    onError,
  })

  // These handlers ignore keys pressed with Alt or outside a link, which leaves those to
  // `onReorderKey`.
  const arrowKeyProps = useArrowKeyNavigation()

  return (
    <>
      <ul
        {...arrowKeyProps}
        className={classNames(
          // With `isolate`, the browser need not paint all the icons again when something else on the page changes.
          'isolate flex flex-col',
          compact ? 'items-center gap-1' : 'gap-0.5',
          drag && '[&>*>*]:pointer-events-none',
        )}
      >
        {ordered.map((item) => (
          <SectionRow
            key={item.key}
            item={item}
            compact={compact}
            isNew={highlighted.includes(item.key)}
            dragged={drag?.item.key === item.key}
            movable={items.length > 1}
            menu={<RemoveItemMenu item={item} compact={compact} onNavigate={onNavigate} onError={onError} />}
            onOpen={() => {
              // The highlight timer may still fire later, but then finds no key to remove.
              endHighlight(item.key)
              onNavigate?.()
            }}
            onGrab={(press) => startDrag(item, press)}
            onReorderKey={(event) => moveByKey(item, event)}
          />
        ))}
      </ul>
      <ActionLine
        error={error}
        dismiss={dismiss}
        // The narrow sidebar has no room for a sentence, so there the message floats beside it.
        className={compact ? 'fixed bottom-4 left-4 z-menu w-72 shadow-float' : 'mt-2'}
      />
      <p aria-live="polite" className="sr-only">
        {announcement}
      </p>
      {drag && <Ghost ref={ghost} item={drag.item} origin={drag.origin} compact={compact} />}
    </>
  )
}
