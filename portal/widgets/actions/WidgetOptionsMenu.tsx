/*
 * Assembles the options menu of a widget card from the card's own items and those that suit the
 * widget's kind and the user's permissions. Alert and send items only set `dialog`; the dialogs
 * are rendered beside the menu, so they outlive its closing. The alert dialog learns merely
 * whether any filter is set, while the send dialog gets the filters themselves. Layout changes run
 * on the card's action, and removal also moves the focus.
 */
import { type ReactNode, useRef, useState } from 'react'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import type { useAction } from '#kit/actions/useAction.ts'
import { MenuItem, MenuSeparator } from '#kit/dialogs/Menu.tsx'
import { offersTableInMenu } from '#kit/sections/kindTraits.ts'
import { ChartBarIcon, NoticeIcon, PaperAirplaneIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { OptionsMenu } from '../card/ChartControls.tsx'
import { KpiAlertDialog } from './KpiAlertDialog.tsx'
import { LayoutMenuItems } from './LayoutMenuItems.tsx'
import { SendWidgetDialog } from './SendWidgetDialog.tsx'

/**
 * A widget without `fuente` passes too. Any `origen`, such as "impuestos", rules out sending.
 */
const canSendRows = ({ tipo, fuente }: WidgetRecord) => tipo === 'tabla' && !fuente?.origen

/** Returns whether the menu has any items besides those that the card passes as `children`. */
export function useHasOwnMenuItems(widget: WidgetRecord): boolean {
  // Repeats the conditions of the items in `WidgetOptionsMenu`. A new item needs its condition
  // here as well, or a menu with only that item would count as empty.
  return useCan()('editar_tablero') || widget.tipo === 'kpi' || canSendRows(widget) || offersTableInMenu(widget)
}

/** Returns the menu button of the next widget on the page, or else of the previous one. */
function neighboringMenuButton(button: HTMLElement | null): HTMLElement | undefined {
  // The query returns the buttons in document order, which is what makes "next" and "previous"
  // meaningful.
  const all = [...document.querySelectorAll<HTMLElement>('[data-widget] [data-widget-options]')]
  const index = button ? all.indexOf(button) : -1
  // For the last of three buttons, index 3 is empty and index 1 is used. A lone button has no
  // neighbor, so the result is undefined.
  return all[index + 1] ?? all[index - 1]
}

type Props = {
  /** The widget. */
  w: WidgetRecord
  count: number
  filtros: SectionFilters
  asTable: boolean
  setAsTable: (asTable: boolean) => void
  /**
   * Belongs to the card, which can still show an error after this menu has closed.
   */
  layoutAction: ReturnType<typeof useAction>
  /** The menu items for the chart, such as refreshing or downloading its data. */
  children?: ReactNode
}

export function WidgetOptionsMenu({ w: widget, count, filtros, asTable, setAsTable, layoutAction, children }: Props) {
  const t = useTexts(widgetTexts, widgetActionTexts)
  const canEditLayout = useCan()('editar_tablero')
  const button = useRef<HTMLButtonElement>(null)
  // A single value, so the two dialogs cannot be open together.
  const [dialog, setDialog] = useState<'alert' | 'send'>()
  const close = () => setDialog(undefined)

  // Focus moves only after a successful removal, and only if it is still on this button or has
  // fallen back to the body. A user who has meanwhile focused something else is not interrupted.
  async function removeWidget() {
    // Both are read before the request. Once the card is gone, its button is no longer in the
    // document, and the search would return the first button of the page instead of the neighbor.
    const [own, next] = [button.current, neighboringMenuButton(button.current)]
    const removed = await layoutAction.run(() => apiClient.deleteWidget(widget.id), { refresh: ['board'] })
    // The focused button disappears together with the card, so move focus to the neighboring card's button.
    if (removed && [own, document.body].some((element) => element === document.activeElement))
      next?.focus({ preventScroll: true })
  }

  return (
    <>
      <OptionsMenu ref={button}>
        {children}
        {children && (canEditLayout || offersTableInMenu(widget)) && <MenuSeparator />}
        {widget.tipo === 'kpi' && (
          <MenuItem onSelect={() => setDialog('alert')}>
            <NoticeIcon />
            {t('w.alert_menu')}
          </MenuItem>
        )}
        {canSendRows(widget) && (
          <MenuItem onSelect={() => setDialog('send')}>
            <PaperAirplaneIcon />
            {t('send.menu')}
          </MenuItem>
        )}
        {offersTableInMenu(widget) && (
          <MenuItem onSelect={() => setAsTable(!asTable)}>
            {asTable ? <ChartBarIcon /> : <TableCellsIcon />}
            <span>{t(asTable ? 'w.view_chart' : 'w.view_table')}</span>
          </MenuItem>
        )}
        {canEditLayout && (
          <LayoutMenuItems widget={widget} count={count} action={layoutAction} onRemove={removeWidget} />
        )}
      </OptionsMenu>
      {dialog === 'alert' && (
        <KpiAlertDialog w={widget} isFiltered={Object.values(filtros).some(Boolean)} onClose={close} />
      )}
      {dialog === 'send' && <SendWidgetDialog w={widget} filtros={filtros} onClose={close} />}
    </>
  )
}
