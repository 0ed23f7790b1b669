import type { ReactNode, Ref } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuCheckboxItem, MenuContent, MenuItem, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import {
  ArrowPathIcon,
  ChartBarIcon,
  DownloadIcon,
  EllipsisIcon,
  ExpandIcon,
  TableCellsIcon,
} from '#locale/brivokUiIcons.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

export type ChartActions = {
  asTable: boolean
  setAsTable: (asTable: boolean) => void
  /** Refetches the data. Undefined in a preview. */
  refresh?: () => void
  fetching: boolean
  download: () => void
  expanded: boolean
  toggleExpanded: () => void
}

const VIEWS = [
  { isTable: false, icon: ChartBarIcon, label: 'widget.chart' },
  { isTable: true, icon: TableCellsIcon, label: 'widget.data' },
] as const

export function ChartMenuItems({ refresh, fetching, download, expanded, toggleExpanded }: ChartActions) {
  const t = useTexts(widgetTexts)
  const expand = (
    <>
      <ExpandIcon />
      {t('widget.expand')}
    </>
  )
  return (
    <>
      {refresh && (
        <MenuItem disabled={fetching} onSelect={refresh}>
          <ArrowPathIcon />
          {t('widget.refresh')}
        </MenuItem>
      )}
      <MenuItem onSelect={download}>
        <DownloadIcon />
        {t('widget.download')}
      </MenuItem>
      {/* While the chart is expanded, this item has a check mark, and a click closes the expanded view. */}
      {expanded ? (
        <MenuCheckboxItem checked onSelect={toggleExpanded} className="[&>svg]:text-muted">
          {expand}
        </MenuCheckboxItem>
      ) : (
        <MenuItem onSelect={toggleExpanded}>{expand}</MenuItem>
      )}
    </>
  )
}

export function ChartOrTableSwitch({ asTable, setAsTable }: ChartActions) {
  const t = useTexts(widgetTexts)
  return (
    <Segments label={t('widget.view')}>
      {VIEWS.map(({ isTable, icon: Icon, label }) => (
        <Segment key={label} title={t(label)} pressed={asTable === isTable} onClick={() => setAsTable(isTable)}>
          <Icon />
          <span className="@max-lg:sr-only">{t(label)}</span>
        </Segment>
      ))}
    </Segments>
  )
}

export function OptionsMenu({ ref, children }: { ref?: Ref<HTMLButtonElement>; children: ReactNode }) {
  const t = useTexts(widgetTexts)
  return (
    <Menu>
      <MenuTrigger asChild>
        <IconButton ref={ref} data-widget-options="" label={t('w.options')} className="touch-target size-7">
          <EllipsisIcon />
        </IconButton>
      </MenuTrigger>
      <MenuContent>{children}</MenuContent>
    </Menu>
  )
}

export const ChartControls = (actions: ChartActions) => (
  <>
    <ChartOrTableSwitch {...actions} />
    <OptionsMenu>
      <ChartMenuItems {...actions} />
    </OptionsMenu>
  </>
)
