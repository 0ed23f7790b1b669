/*
 * Builds one list of possible changes to a widget's width and position, and draws a menu item for
 * each. Choosing one sends just the changed field to the API and refreshes the board, which then
 * supplies the new layout. Removal takes another path: it is left to `onRemove`, because the
 * caller also has to look after the focus. The items share one action, so they are all disabled
 * while it is busy.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { useAction } from '#kit/actions/useAction.ts'
import { MenuItem, MenuSeparator } from '#kit/dialogs/Menu.tsx'
import {
  ArrowDownIcon,
  ArrowsRightLeftIcon,
  ArrowUpIcon,
  ColumnsIcon,
  MinusIcon,
  TrashIcon,
} from '#locale/brivokUiIcons.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { widgetSpan } from '../widgetSpan.ts'

const WIDTHS = [
  { ancho: 1, label: 'w.narrow', icon: MinusIcon },
  { ancho: 2, label: 'w.medium', icon: ColumnsIcon },
  { ancho: 3, label: 'w.full', icon: ArrowsRightLeftIcon },
] as const
const MOVES = [
  { step: -1, label: 'w.move_before', icon: ArrowUpIcon },
  { step: 1, label: 'w.move_after', icon: ArrowDownIcon },
] as const

type Props = {
  widget: WidgetRecord
  count: number
  /**
   * The card's own `useAction`. The card shows the errors, because this menu closes as soon as the user chooses an
   * item.
   */
  action: ReturnType<typeof useAction>
  onRemove: () => void
}

/** The menu items that resize, move and remove a widget. */
export function LayoutMenuItems({ widget, count, action, onRemove }: Props) {
  const t = useTexts(widgetTexts)
  const span = widgetSpan(widget.ancho, widget.fuente?.distribucion)
  // Compares the resulting spans and not `ancho`, because `distribucion` can also affect the
  // current span. A table whose span equals none of the three plain ones is offered all three.
  const widths = WIDTHS.filter(({ ancho }) => widgetSpan(ancho) !== span)
  // Positions start at 0. With a `count` of 3, position 0 can only move after, position 2 only
  // before, and position 1 both ways.
  const moves = MOVES.filter(({ step }) => (step < 0 ? widget.posicion > 0 : widget.posicion < count - 1))
  // Each `change` holds a single field, so a move leaves the width alone. Moving position 0 by a
  // step of 1 sends `{ posicion: 1 }`.
  const items = [
    ...widths.map(({ ancho, ...item }) => ({ ...item, change: { ancho } })),
    ...moves.map(({ step, ...item }) => ({ ...item, change: { posicion: widget.posicion + step } })),
  ]
  return (
    <>
      {items.map(({ label, icon: Icon, change }) => (
        <MenuItem
          key={label}
          disabled={action.busy}
          onSelect={() => action.run(() => apiClient.updateWidget(widget.id, change), { refresh: ['board'] })}
        >
          <Icon />
          {t(label)}
        </MenuItem>
      ))}
      <MenuSeparator />
      <MenuItem danger disabled={action.busy} onSelect={onRemove}>
        <TrashIcon />
        {t('w.remove')}
      </MenuItem>
    </>
  )
}
