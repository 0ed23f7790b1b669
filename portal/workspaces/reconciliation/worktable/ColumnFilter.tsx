/*
 * Renders a column's filter button and the menu behind it, where the user can type a search text
 * and check values. Both parts live in the table's `state`. Each change builds a new state from
 * the current one and hands it to `onStateChange`, and the menu shows the result when that state
 * comes back as a prop.
 */
import { memo } from 'react'
import { toggleItem } from '#base/values.ts'
import type { WorktableState } from '#core/api/bankAccountingRecords.ts'
import { Menu, MenuItem, MenuLabel, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { FilterIcon } from '#locale/brivokUiIcons.ts'
import type { SideLabels } from '../movements.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { columnLabels, labelForFilterValue, type WorktableColumn } from './columns.ts'
import { FieldMenuCheckbox, FieldMenuContent, ignoreKeyInMenu, KEEP_INPUT_FOCUS } from './FieldMenu.tsx'
import { chosenFilterValues, isColumnFiltered, setColumnFilterText, setColumnFilterValues } from './worktableState.ts'

/** The maximum number of values that the server returns for a filter. */
const MAX_VALUES = 200

export type FilterProps = {
  column: WorktableColumn
  state: WorktableState
  onStateChange: (state: WorktableState) => void
  /**
   * The values as the server wrote them. If they are missing or empty, the menu has just the text
   * field and the hint.
   */
  offered?: string[]
  labels: SideLabels
  /**
   * Used for the labels of the values, with no effect on what is sent.
   */
  currency?: string
}

/**
 * Draws the menu's content. The text and the checked values are separate parts of the state, so
 * changing one goes through its own function.
 */
function FilterMenuItems({
  column,
  state,
  onStateChange,
  offered = [],
  labels,
  currency,
  title,
}: FilterProps & { title: string }) {
  const t = useReconciliationTexts()
  // These are raw values, not labels. Checking and toggling compare them with `offered`, so a
  // translated label must not be put in their place. The count in the menu includes chosen values
  // that are not among those offered.
  const chosen = chosenFilterValues(state, column)
  // Removing the filter clears the text first and passes that result on to clear the values, all
  // in one change. Two separate changes would both start from the same old `state`, and the second
  // would bring the text back. The hint about the first 200 values also appears if there are
  // exactly 200, since the list may then have been cut.
  return (
    <>
      <TextInput
        autoFocus
        aria-label={title}
        placeholder={t.pair('Buscar en todos los registros…', 'Search all records…')}
        value={state.filtros[column]}
        onChange={(text) => onStateChange(setColumnFilterText(state, column, text))}
        onKeyDown={ignoreKeyInMenu}
        className="h-8 rounded-compact text-compact"
      />
      {offered.length > 0 && (
        <>
          <MenuLabel>
            {t.pair('Incluir cualquiera de estos valores', 'Include any of these values')}
            {chosen.length > 0 && <span>{` · ${chosen.length} ${t.pair('elegidos', 'selected')}`}</span>}
          </MenuLabel>
          <div className="max-h-64 overflow-y-auto">
            {offered.map((value) => (
              <FieldMenuCheckbox
                key={value}
                label={labelForFilterValue(String(value), column, labels, t, currency)}
                checked={chosen.includes(value)}
                onCheckedChange={() => onStateChange(setColumnFilterValues(state, column, toggleItem(chosen, value)))}
              />
            ))}
          </div>
        </>
      )}
      <p className="px-2.5 py-1.5 text-caption text-muted">
        {offered.length >= MAX_VALUES
          ? t.pair(
              'Primeros 200 valores. Usá la búsqueda para encontrar otros.',
              'First 200 values. Use search to find others.',
            )
          : t.pair('Se aplica a todos los registros.', 'Applies to all records.')}
      </p>
      {isColumnFiltered(state, column) && (
        <>
          <MenuSeparator />
          <MenuItem
            {...KEEP_INPUT_FOCUS}
            onSelect={() => onStateChange(setColumnFilterValues(setColumnFilterText(state, column, ''), column, []))}
            className="hover:bg-hover"
          >
            {t.pair('Quitar este filtro', 'Remove this filter')}
          </MenuItem>
        </>
      )}
    </>
  )
}

/**
 * `tabIndex` is taken out because it belongs to the button, while the remaining props go on to the
 * menu. `memo` helps as long as the caller passes the same `state`, `labels` and `onStateChange`
 * objects.
 */
export const ColumnFilter = memo(function ColumnFilter({ tabIndex, ...props }: FilterProps & { tabIndex: number }) {
  const t = useReconciliationTexts()
  const { column, state } = props
  const title = `${t.pair('Filtrar', 'Filter')} ${columnLabels(t)[column]}`
  // Counts the checked values but not the text, so a filter by text alone shows no number.
  const { length } = chosenFilterValues(state, column)
  // One checked value turns the name "Filtrar Estado" into "Filtrar Estado (1)". The text field in
  // the menu uses the title without the number.
  return (
    <Menu>
      <MenuTrigger
        tabIndex={tabIndex}
        aria-label={length ? `${title} (${length})` : title}
        className="flex h-6 shrink-0 items-center gap-0.5 rounded-md px-1.25 hover:bg-hover hover:text-ink aria-expanded:bg-hover in-data-filtered:bg-accent-soft in-data-filtered:text-accent print:hidden"
      >
        <FilterIcon className="size-3.5" />
        {length > 0 && length}
      </MenuTrigger>
      <FieldMenuContent align="start" className="w-80">
        <FilterMenuItems {...props} title={title} />
      </FieldMenuContent>
    </Menu>
  )
})
