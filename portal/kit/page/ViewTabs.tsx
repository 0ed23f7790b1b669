/*
 * Draws a row of tabs whose selection belongs to the caller: a click, a key or a menu item only
 * calls `onChange`, and the new `value` then moves the selection. `useVisibleTabs` measures a
 * hidden copy of the tabs and decides which are drawn as tabs; the others go into a menu. A view
 * chosen in the menu has no tab until it is selected, so the focus has to wait for a later render.
 * Two refs remember that such a move is due.
 */
import { type KeyboardEvent, useEffect, useRef } from 'react'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { Menu, MenuContent, MenuItem, MenuTrigger } from '../dialogs/Menu.tsx'
import { useVisibleTabs } from './useVisibleTabs.ts'

export type ViewTab<Value extends string = string> = {
  /**
   * Must be unique among the items, because it serves as the React key, identifies the selected
   * tab and becomes part of the id.
   */
  value: Value
  label: string
  icon?: Icon
  /**
   * Zero is treated like a missing count: neither the number nor `countLabel` is rendered.
   */
  count?: number
  countLabel?: string
  /** Formatted figures that are shown after the label. */
  note?: string
}

/**
 * Shared by the tabs, the menu button and their hidden copies, so that the measured widths include
 * the same padding and font size.
 */
const TAB =
  'touch-target inline-flex h-8.5 low:h-7.5 items-center gap-1.5 whitespace-nowrap rounded-control px-3 text-muted transition-colors -outline-offset-2 not-aria-selected:hover:bg-hover not-aria-selected:hover:text-ink aria-selected:bg-accent-soft aria-selected:font-semibold aria-selected:text-accent print:not-aria-selected:hidden'

function TabLabel({ item, className }: { item: ViewTab; className?: string }) {
  const { label, icon: Icon, count = 0, countLabel, note } = item
  return (
    <>
      {Icon && <Icon />}
      <span className={className}>{label}</span>
      {note && <span className="figures font-normal text-caption">{` ${note}`}</span>}
      {count > 0 && (
        <span aria-hidden="true" className="figures font-normal text-caption">
          {formatNumber(count)}
        </span>
      )}
      {count > 0 && countLabel && <span className="sr-only">{`, ${countLabel}`}</span>}
    </>
  )
}

type Props<Value extends string> = {
  items: readonly ViewTab<Value>[]
  /** The selected tab. If no tab has this value, none is selected. */
  value: Value | undefined
  /**
   * Also called when the user clicks the tab that is already selected.
   */
  onChange: (value: Value) => void
  label: string
  overflow?: 'menu' | 'scroll'
  /** Tabs get the id `<idBase>-tab-<value>` and control the element `<idBase>-panel`. */
  idBase?: string
}

export function ViewTabs<Value extends string>({
  items,
  value,
  onChange,
  label,
  overflow = 'menu',
  idBase,
}: Props<Value>) {
  const t = useTexts(viewTexts)
  // This is -1 if no tab is selected. The hook then reserves room for the first tab instead, so
  // that one is always visible and can take the keyboard focus.
  const selected = items.findIndex((item) => item.value === value)
  // Changes with the texts that determine the widths, and so triggers a new measurement. Two items
  // could give "Comprobantes,1284,,Clientes,,".
  const labelsKey = items.map(({ label, count, note }) => [label, count, note]).join()
  const { strip, ruler, isVisible } = useVisibleTabs(overflow, items.length, selected, labelsKey)
  const hidden = items.filter((_, index) => !isVisible(index))
  // The value that a key has requested, until the caller passes it back as `value`.
  const chosenByKey = useRef<Value>(undefined)
  const chosenInMenu = useRef(false)

  // Looks up the element at the time of the call, because the selected tab may have just been
  // created. The menu button and the hidden copies have no `aria-selected`, so they cannot match.
  const focusSelected = () =>
    strip.current?.querySelector<HTMLElement>('[aria-selected=true]')?.focus({ preventScroll: true })

  // Has no dependency list, so it checks after every render whether the requested value has
  // arrived. If the caller does not accept the change, the focus stays where it is.
  useEffect(() => {
    if (value === undefined || chosenByKey.current !== value) return
    chosenByKey.current = undefined
    focusSelected()
  })

  function moveByKey(event: KeyboardEvent, from: ViewTab<Value>) {
    const index = items.indexOf(from)
    // Counts through all items, including those in the menu. Of six tabs, ArrowRight on the last
    // gives 6 % 6 = 0, and ArrowLeft on the first gives -1, which `at` reads as the last.
    const target = { ArrowRight: (index + 1) % items.length, ArrowLeft: index - 1, Home: 0, End: -1 }[event.key]
    const item = target === undefined ? undefined : items.at(target)
    // Other keys, such as Tab and Enter, keep their normal effect.
    if (!item) return
    event.preventDefault()
    // If the target is already selected, there is no change to wait for. A remembered value would
    // pull the focus to the tab at some later render.
    chosenByKey.current = item.value === value ? undefined : item.value
    onChange(item.value)
  }

  // Acts only if an item was chosen. If the menu is closed in another way, its own handling of the
  // focus applies.
  function handleMenuClose(event: Event) {
    if (!chosenInMenu.current) return
    chosenInMenu.current = false
    event.preventDefault()
    // Wait for the next frame, so that the chosen view can be rendered as a tab first.
    requestAnimationFrame(focusSelected)
  }

  // Used in the menu button and in its hidden copy, so that both have the same width.
  const moreLabel = (
    <>
      {t('tabs.more')}
      <ChevronDownIcon className="size-3.5" />
    </>
  )

  // The hidden copy must contain one element per item, in order, and then the menu button, because
  // the hook reads the widths by position. The gap between the tabs must match `GAP` in
  // `findFittingTabs`. Only one tab can be reached with the Tab key: the selected one or, without
  // a selection, the first visible one.
  return (
    <div
      ref={strip}
      className={`control-strip relative flex w-full min-w-0 gap-0.75 pointer-coarse:-my-1.25 pointer-coarse:py-1.25 ${overflow === 'menu' ? 'overflow-clip' : 'overflow-x-auto'}`}
    >
      <div
        role="tablist"
        aria-label={label}
        className={`flex gap-0.75 ${overflow === 'menu' ? 'min-w-0' : 'shrink-0 pr-2'}`}
      >
        {items
          .filter((_, index) => isVisible(index))
          .map((item, index) => (
            <button
              key={item.value}
              type="button"
              role="tab"
              id={idBase && `${idBase}-tab-${item.value}`}
              aria-controls={idBase && `${idBase}-panel`}
              aria-selected={item.value === value}
              tabIndex={item.value === value || (selected < 0 && !index) ? 0 : -1}
              title={item.label}
              onClick={() => onChange(item.value)}
              onKeyDown={(event) => moveByKey(event, item)}
              className={`${TAB} min-w-0`}
            >
              <TabLabel item={item} className="max-w-[28ch] truncate" />
            </button>
          ))}
      </div>
      {hidden.length > 0 && (
        <Menu>
          <MenuTrigger aria-label={t('tabs.more_views')} className={`${TAB} shrink-0`}>
            {moreLabel}
          </MenuTrigger>
          <MenuContent sideOffset={8} onCloseAutoFocus={handleMenuClose} className="min-w-56">
            {hidden.map((item) => (
              <MenuItem
                key={item.value}
                onSelect={() => {
                  // Must be set before the menu closes, because `handleMenuClose` reads it.
                  chosenInMenu.current = true
                  onChange(item.value)
                }}
              >
                <TabLabel item={item} className="flex-1" />
              </MenuItem>
            ))}
          </MenuContent>
        </Menu>
      )}
      {overflow === 'menu' && (
        <div ref={ruler} aria-hidden="true" className="invisible absolute flex w-max">
          {items.map((item) => (
            <span key={item.value} className={`${TAB} ${item.value === value ? 'font-semibold' : ''}`}>
              <TabLabel item={item} />
            </span>
          ))}
          <span className={TAB}>{moreLabel}</span>
        </div>
      )}
    </div>
  )
}
