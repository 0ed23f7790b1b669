import type { TableColumn } from '#core/api/widgetRecords.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuCheckboxItem, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ColumnsIcon, DensityIcon } from '#locale/brivokUiIcons.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { useHiddenColumns } from './useHiddenColumns.ts'

export type TableChoices = { search: string; groupBy: string; compact: boolean }
type ColumnChoice = ReturnType<typeof useHiddenColumns>

function ColumnChooser({ all, visible, toggle, showAll }: ColumnChoice) {
  const t = useTexts(widgetTexts)
  const hidesSome = visible.length < all.length
  return (
    <Menu>
      <MenuTrigger asChild>
        <ActionButton type="button" variant={hidesSome ? 'secondary' : 'outline'}>
          <ColumnsIcon />
          {`${t('widget.columns')} (${visible.length}/${all.length})`}
        </ActionButton>
      </MenuTrigger>
      <MenuContent align="start">
        {all.map((column) => (
          <MenuCheckboxItem
            key={column.clave}
            checked={visible.includes(column)}
            onCheckedChange={() => toggle(column)}
            onSelect={(event) => event.preventDefault()}
          >
            {column.titulo}
          </MenuCheckboxItem>
        ))}
        {hidesSome && (
          <>
            <MenuSeparator />
            <MenuItem onSelect={showAll}>{t('widget.show_all')}</MenuItem>
          </>
        )}
      </MenuContent>
    </Menu>
  )
}

type Props = TableChoices & {
  change: (change: Partial<TableChoices>) => void
  columns: ColumnChoice
  groupable: TableColumn[]
  offersCompact: boolean
}

export function RecordsToolbar({ search, groupBy, compact, change, columns, groupable, offersCompact }: Props) {
  const t = useTexts(widgetTexts)
  return (
    <div className="mb-2 flex flex-wrap items-center gap-2 print:hidden">
      <SearchBox
        label={t('w.search')}
        value={search}
        onChange={(text) => change({ search: text })}
        className="@lg:max-w-64 flex-1 basis-44"
      />
      {groupable.length > 0 && (
        <div className="flex items-center gap-2 text-compact text-muted">
          <span aria-hidden="true" className="@max-sm:hidden">
            {t('w.group_by')}
          </span>
          <Select
            aria-label={t('w.group_by')}
            // On a phone, the label is inside the select. The option "Sin agrupar" needs no label.
            icon={groupBy && <span className="@sm:hidden shrink-0 text-muted">{t('w.group_by')}</span>}
            value={groupBy}
            onChange={({ target }) => change({ groupBy: target.value })}
            className="field h-8 w-auto max-w-60 rounded-compact px-2.5 text-compact text-ink"
          >
            <option value="">{t('w.no_group')}</option>
            {renderOptions(groupable.map(({ clave, titulo }) => [clave, titulo]))}
          </Select>
        </div>
      )}
      {columns.all.length >= 3 && <ColumnChooser {...columns} />}
      {offersCompact && (
        <IconButton
          label={t('w.compact')}
          title={t('w.compact')}
          aria-pressed={compact}
          onClick={() => change({ compact: !compact })}
          className="ml-auto"
        >
          <DensityIcon />
        </IconButton>
      )}
    </div>
  )
}
