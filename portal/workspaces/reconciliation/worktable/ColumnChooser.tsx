/*
 * Builds the menu that shows, hides, moves and resizes the columns of the table. It keeps no
 * column settings itself: they come in as `prefs`, each change goes out through `layout`, and the
 * entries are drawn again from the new `prefs`. The one local state is the text being typed into a
 * width field.
 */
import { useState } from 'react'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuItem, MenuLabel, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { columnLabels, WORKTABLE_COLUMNS, type WorktableColumn } from './columns.ts'
import { FieldMenuCheckbox, FieldMenuContent, ignoreKeyInMenu, KEEP_INPUT_FOCUS } from './FieldMenu.tsx'
import type { LayoutActions, WorktablePrefs } from './worktablePrefs.ts'

/**
 * An input for a column's width. The typed text stays until the input loses focus, since "2" may be the beginning of
 * 250. While the user is typing, the column has the nearest valid width.
 */
function WidthField({ label, width, onWidth }: { label: string; width: number; onWidth: (width: number) => void }) {
  // Undefined means that nobody is typing, and the field then shows the stored width.
  const [typed, setTyped] = useState<string>()
  return (
    <TextInput
      inputMode="numeric"
      aria-label={label}
      value={typed ?? String(width)}
      onChange={(text) => {
        setTyped(text)
        // An empty field must be skipped because `Number('')` is 0, which would shrink the column
        // as soon as the user clears the text. Text such as "12a" gives NaN and is skipped too.
        if (text && Number.isFinite(Number(text))) onWidth(Number(text))
      }}
      onBlur={() => setTyped(undefined)}
      onKeyDown={ignoreKeyInMenu}
      className="h-7 w-17 shrink-0 rounded-compact px-1.5 text-compact"
    />
  )
}

type Props = { prefs: WorktablePrefs; layout: LayoutActions }

function ColumnEntry({ column, prefs: { columns, widths }, layout }: Props & { column: WorktableColumn }) {
  const t = useReconciliationTexts()
  const name = columnLabels(t)[column]
  // The index is -1 for a hidden column, which then has no move buttons and no width field.
  const index = columns.indexOf(column)
  // Taking the column out first makes the insertion index equal to its final index. To move the
  // first of fecha, concepto, debito later, `to` is 1, and inserting fecha at 1 in concepto,
  // debito gives concepto, fecha, debito.
  const others = columns.filter((other) => other !== column)

  // Use `aria-disabled`, not `disabled`. Otherwise a button would lose focus when it moves its column to the end.
  const renderMoveButton = (sign: string, label: string, to: number) => {
    // A button with `aria-disabled` still receives clicks, so the click handler has to check this
    // as well.
    const allowed = to >= 0 && to < columns.length
    return (
      <IconButton
        label={`${label}: ${name}`}
        aria-disabled={!allowed}
        onClick={() => allowed && layout.setColumns(others.toSpliced(to, 0, column))}
        className="size-7 aria-disabled:cursor-not-allowed aria-disabled:opacity-40"
      >
        {sign}
      </IconButton>
    )
  }
  // The checkbox is disabled if no other column is visible, so the last one cannot be hidden here.
  // A column that is shown again goes to the end.
  return (
    <div className="flex items-center gap-0.5">
      <FieldMenuCheckbox
        label={name}
        checked={index >= 0}
        disabled={!others.length}
        onCheckedChange={(show) => layout.setColumns(show ? [...others, column] : others)}
      />
      {index >= 0 && (
        <>
          {renderMoveButton('←', t.pair('Mover antes', 'Move earlier'), index - 1)}
          {renderMoveButton('→', t.pair('Mover después', 'Move later'), index + 1)}
          <WidthField
            label={`${t.pair('Ancho de', 'Width of')} ${name}`}
            width={widths[column]}
            onWidth={(width) => layout.setWidth(column, width)}
          />
        </>
      )}
    </div>
  )
}

export function ColumnChooser({ prefs, layout }: Props) {
  const t = useReconciliationTexts()
  // The set keeps the first occurrence of each column, so visible columns come first in their
  // current order and hidden ones follow in the standard order. `aria-labelledby` is cleared
  // because it would take precedence over `aria-label`.
  return (
    <Menu>
      <MenuTrigger asChild>
        <ActionButton type="button">
          {t.pair('Columnas', 'Columns')}
          <ChevronDownIcon />
        </ActionButton>
      </MenuTrigger>
      <FieldMenuContent
        aria-label={t.pair('Configurar columnas', 'Configure columns')}
        aria-labelledby={undefined}
        className="w-80"
      >
        <MenuLabel>{t.pair('Mostrar, ordenar y ajustar', 'Show, order and resize')}</MenuLabel>
        {[...new Set([...prefs.columns, ...WORKTABLE_COLUMNS])].map((column) => (
          <ColumnEntry key={column} column={column} prefs={prefs} layout={layout} />
        ))}
        <MenuSeparator />
        <MenuItem {...KEEP_INPUT_FOCUS} onSelect={layout.reset} className="hover:bg-hover">
          {t.pair('Restablecer tabla', 'Reset table')}
        </MenuItem>
      </FieldMenuContent>
    </Menu>
  )
}
