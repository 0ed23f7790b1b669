/*
 * Draws one row of the list in one of two forms. The compact form is a single icon link that also
 * takes the keys for reordering; the wide form has a titled link and a separate grip button. A
 * mouse press on either link starts a drag through the handler on the `li`, while the grip starts
 * one itself for other pointer types too. The drag and scroll code finds a row, and reads its key,
 * through `data-section-row`.
 */
import type { KeyboardEvent, PointerEvent, ReactNode } from 'react'
import { NavLink } from 'react-router'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TooltipHint } from '#core/ui/TooltipHint.tsx'
import { GripIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../rowClasses.ts'
import type { SidebarItem } from './sidebarItems.ts'

type Props = {
  item: SidebarItem
  compact: boolean
  isNew: boolean
  dragged: boolean
  /**
   * False if the list has a single item, which then gets no grip.
   */
  movable: boolean
  menu: ReactNode
  onOpen(): void
  onGrab(press: PointerEvent): void
  onReorderKey(event: KeyboardEvent): void
}

/**
 * There is no grip here, so the link takes the reordering keys, and only with Alt, because the
 * plain arrows move the focus between links. `draggable={false}` stops the browser's own link
 * dragging, which would cancel the pointer events that the reordering needs.
 */
function IconLink({ item: { to, titulo, Icon }, isNew, onOpen, onReorderKey }: Props) {
  return (
    <TooltipHint label={titulo}>
      <NavLink
        to={to}
        draggable={false}
        aria-label={titulo}
        aria-keyshortcuts="Alt+ArrowUp Alt+ArrowDown Alt+Home Alt+End"
        onClick={onOpen}
        onKeyDown={(event) => event.altKey && onReorderKey(event)}
        className={rowClasses.square}
      >
        <Icon />
        {isNew && <span data-new="" className="absolute top-1 left-1 size-2 animate-pulse rounded-full bg-accent" />}
      </NavLink>
    </TooltipHint>
  )
}

function TitledLink({ item: { to, titulo, Icon }, isNew, movable, onOpen, onGrab, onReorderKey }: Props) {
  const t = useTexts(navTexts)

  function grab(press: PointerEvent<HTMLButtonElement>) {
    if (press.button !== 0) return
    press.preventDefault()
    // The grip needs the focus so that the arrow keys work after a press. Scrolling now would move
    // the row just before the drag measures it.
    press.currentTarget.focus({ preventScroll: true })
    // The press goes on to the `li`, but the grip is not inside a link, so no second drag starts
    // there.
    onGrab(press)
  }

  return (
    <>
      <NavLink
        to={to}
        draggable={false}
        title={titulo}
        onClick={onOpen}
        className={classNames(rowClasses.line, 'h-11 gap-3 pr-21')}
      >
        <Icon className="size-5" />
        <span className="truncate">{titulo}</span>
        {isNew && <Pill tone="accent">{t('nav.seccion_nueva')}</Pill>}
      </NavLink>
      {movable && (
        <IconButton
          label={t('nav.reordenar', { seccion: titulo })}
          title={t('nav.reordenar_hint')}
          aria-keyshortcuts="ArrowUp ArrowDown Home End"
          onPointerDown={grab}
          onKeyDown={onReorderKey}
          className="absolute top-0.5 right-0.5 size-10 cursor-grab touch-none -outline-offset-2"
        >
          <GripIcon strokeWidth={3} />
        </IconButton>
      )}
    </>
  )
}

export function SectionRow(props: Props) {
  const { item, compact, dragged, menu, onGrab } = props

  // Drag with the mouse only, because a finger scrolls the list. Ignore presses in the row's menu, which React also
  // passes to this handler.
  function grabWithMouse(press: PointerEvent) {
    // The press usually lands on the icon or the text inside the link, hence `closest`.
    const onLink = (press.target as Element).closest('a')
    if (onLink && press.button === 0 && press.pointerType === 'mouse') onGrab(press)
  }

  return (
    <li
      data-section-row={item.key}
      onPointerDown={grabWithMouse}
      className={classNames(
        'group relative rounded-xl',
        dragged && 'outline-dashed outline-1 outline-quiet -outline-offset-1 *:opacity-0!',
      )}
    >
      {compact ? <IconLink {...props} /> : <TitledLink {...props} />}
      {menu}
    </li>
  )
}
