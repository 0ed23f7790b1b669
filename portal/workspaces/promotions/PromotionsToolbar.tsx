/*
 * Draws the controls above the promotions list: the view switch, the CSV button and, for single
 * operations, the status chips and the search box. It keeps no state of its own. Current values
 * come in through `controls`, and each choice goes back through `change` as a partial update, so
 * the workspace decides what to request.
 */
import type { PromotedSaleRow, PromotionsWorkspaceData } from '#core/api/promotionRecords.ts'
import {
  ChartLineIcon,
  CreditCardIcon,
  DocumentStackIcon,
  GlobeAltIcon,
  SparklesIcon,
  StoreIcon,
} from '#locale/brivokUiIcons.ts'
import { ListSearch } from '#workspaces/shared/analytics/controls/ListSearch.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import type { PromotionsControls } from './promotionsControls.ts'
import { usePromotionsTexts } from './promotionsTexts.ts'
import { createPromotionsCsv } from './views/createPromotionsCsv.ts'

/**
 * The order here is the order of the tabs. Each value also completes a text key, such as
 * `promo.tab_planes`, so a new view needs its own text. `as const` keeps the literal types that
 * these keys are built from.
 */
const VIEWS = [
  { value: 'planes', icon: DocumentStackIcon },
  { value: 'operaciones', icon: CreditCardIcon },
  { value: 'sucursal', icon: StoreIcon },
  { value: 'tarjeta', icon: CreditCardIcon },
  { value: 'plataforma', icon: GlobeAltIcon },
  { value: 'campanas', icon: SparklesIcon },
  { value: 'evolucion', icon: ChartLineIcon },
] as const

const STATUSES = ['todas', 'con_costo', 'cuotas', 'un_pago', 'campanas', 'sin_costo'] as const

type Props = {
  source: Pick<WorkspaceSource<PromotionsWorkspaceData, PromotedSaleRow>, 'data' | 'isPreviousData' | 'fetchAll'>
  controls: PromotionsControls
  change: ChangeControls<PromotionsControls>
}

export function PromotionsToolbar({ source: { data, isPreviousData, fetchAll }, controls, change }: Props) {
  const t = usePromotionsTexts()
  const { view } = controls
  // The campaigns tab appears only when the data has at least one campaign. Before data arrives
  // the length is undefined, which hides the tab just as 0 does.
  const views = VIEWS.filter(({ value }) => value !== 'campanas' || data?.por_campana.length).map((each) => ({
    ...each,
    label: t(`promo.tab_${each.value}`),
  }))
  // The CSV file is built on click, from the current view. The button is disabled while the
  // previous data is still shown, because the file would then hold figures that don't match the
  // chosen filters. Without a summary there is no button.
  return (
    <>
      <Toolbar lead={<ViewSwitch views={views} value={view} onChange={(chosen) => change({ view: chosen })} />}>
        {data?.resumen && (
          <CsvButton label="CSV" disabled={isPreviousData} file={() => createPromotionsCsv(view, data, fetchAll, t)} />
        )}
      </Toolbar>
      {view === 'operaciones' && (
        <Toolbar
          lead={
            <FilterChips
              label={t('promo.statuses')}
              chips={STATUSES.map((value) => ({ value, label: t(`promo.status_${value}`) }))}
              value={controls.status}
              onChange={(status) => change({ status })}
            />
          }
        >
          <ListSearch
            label={t('promo.search')}
            value={controls.typed}
            onChange={(typed) => change({ typed })}
            className="w-60"
          />
        </Toolbar>
      )}
    </>
  )
}
