import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Menu, MenuContent, MenuItem, MenuTrigger } from '#kit/dialogs/Menu.tsx'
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
import { Segment, Segments } from '../Segments.tsx'

export type ChartActions = {
  asTable: boolean
  setAsTable: (asTable: boolean) => void
  /** Absent in a preview. */
  refresh?: () => void
  fetching: boolean
  download: () => void
  toggleExpanded: () => void
}

const VIEWS = [
  { isTable: false, Mark: ChartBarIcon, label: 'widget.chart' },
  { isTable: true, Mark: TableCellsIcon, label: 'widget.data' },
] as const

function ChartMenuEntries({ refresh, fetching, download, toggleExpanded }: ChartActions) {
  const t = useTexts(widgetTexts)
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
      <MenuItem onSelect={toggleExpanded}>
        <ExpandIcon />
        {t('widget.expand')}
      </MenuItem>
    </>
  )
}

export function ChartControls({ className, ...actions }: ChartActions & { className?: string }) {
  const t = useTexts(widgetTexts)
  return (
    <div className={classNames('flex shrink-0 items-center gap-1 transition-opacity print:hidden', className)}>
      <Segments label={t('widget.view')}>
        {VIEWS.map(({ isTable, Mark, label }) => (
          <Segment
            key={label}
            title={t(label)}
            pressed={actions.asTable === isTable}
            onClick={() => actions.setAsTable(isTable)}
          >
            <Mark />
            <span className="@max-lg:sr-only">{t(label)}</span>
          </Segment>
        ))}
      </Segments>
      <Menu>
        <MenuTrigger asChild>
          <IconButton label={t('w.options')} className="touch-target size-7">
            <EllipsisIcon />
          </IconButton>
        </MenuTrigger>
        <MenuContent>
          <ChartMenuEntries {...actions} />
        </MenuContent>
      </Menu>
    </div>
  )
}
