/*
 * Renders the controls above the tax tables: origin, category, grouping, card, search and the
 * chips of active filters. It keeps no state. Values come from `controls`, and each choice goes
 * back as a patch through `change`. Some choices have to change others too, because certain
 * groupings do not exist for bank charges or ignore the category. The amounts by origin come from
 * the initial data, those by category from the current rows.
 */
import type { TaxConceptRow, TaxesWorkspaceData } from '#core/api/taxRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ChartBarIcon, GlobeAltIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { ActiveFilterChips, PaymentCardSelect } from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import {
  addTranslatedLabels,
  buildActiveFilterChips,
  GROUP_FILTER_CHIPS,
  GROUP_VIEWS,
} from '#workspaces/shared/analytics/controls/groupChoices.ts'
import { StatusTabs } from '#workspaces/shared/analytics/controls/StatusTabs.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { DEDUCTION_CATEGORIES } from '#workspaces/shared/settlements/settlementLabels.ts'
import { filterTaxConcepts } from './concepts/taxGroups.ts'
import { isStoreOrCard, type TaxesControls } from './taxesControls.ts'
import { useTaxesTexts } from './taxesTexts.ts'

/**
 * The values also serve as keys of `amounts` and as endings of the `taxes.origin_` texts, so the
 * three must stay in step.
 */
const ORIGINS = ['todos', 'liquidaciones', 'bancos'] as const

const GROUPINGS = [
  { value: 'concepto', text: 'taxes.by_concept', icon: TableCellsIcon },
  ...GROUP_VIEWS,
  { value: 'provincia', text: 'taxes.by_province', icon: GlobeAltIcon },
  { value: 'evolucion', text: 'an.trend', icon: ChartBarIcon },
] as const

/**
 * Relies on the order of `GROUP_FILTER_CHIPS`: the first two entries must be the store and the
 * card.
 */
const [STORE, CARD] = GROUP_FILTER_CHIPS

/**
 * Returns the change that removes the filters by store and card. Bank charges have neither, so the list would be empty.
 */
const clearStoreAndCard = (grouping: TaxesControls['grouping']): Partial<TaxesControls> => ({
  sucursal: undefined,
  tarjeta: undefined,
  grouping: isStoreOrCard(grouping) ? 'concepto' : grouping,
})

type Props = {
  /** The widget's initial data. It contains both origins and every card, regardless of the chosen filters. */
  initialData: TaxesWorkspaceData
  /** Undefined after an error. The tabs then have no figures. */
  rows: TaxConceptRow[] | undefined
  controls: TaxesControls
  change: ChangeControls<TaxesControls>
}

/**
 * `rows` should be the rows before the category filter, because the amount of each category tab is
 * computed from them here.
 */
export function TaxesToolbar({ initialData, rows, controls, change }: Props) {
  const t = useTaxesTexts()
  const { origin, category, grouping } = controls
  // Closes the open row, because another choice may remove it from the table. The patch is spread
  // last, so it could still set `open` itself.
  const changeAndCloseRow: ChangeControls<TaxesControls> = (patch) => change({ open: undefined, ...patch })

  // An origin that is missing in `por_origen` has an undefined amount here. An amount of 0 still
  // counts as present in the next check.
  const amounts = { todos: initialData.resumen.total_descontado, ...initialData.resumen.por_origen }
  const hasBothOrigins = amounts.liquidaciones != null && amounts.bancos != null
  // A category without rows gets no tab, but 'todas' always stays. If `rows` is undefined,
  // `categoryRows` is too, so no tab is dropped and none has an amount.
  const tabs = (['todas', ...DEDUCTION_CATEGORIES] as const).flatMap((value) => {
    const categoryRows = rows && filterTaxConcepts(rows, value)
    if (value !== 'todas' && categoryRows?.length === 0) return []
    return { value, label: t(`taxes.${value}`), amount: categoryRows && totalOf(categoryRows, (row) => row.importe) }
  })
  // The tables by store, card and month always show all categories, so choosing a category opens the list of concepts.
  const showsAllCategories = isStoreOrCard(grouping) || grouping === 'evolucion'
  // For bank charges the groupings by store and card are not offered. `clearStoreAndCard` leaves
  // those groupings when the origin changes to 'bancos', so the selected grouping is still among
  // the views.
  const groupings = GROUPINGS.filter(({ value }) => origin !== 'bancos' || !isStoreOrCard(value))

  return (
    <>
      {(hasBothOrigins || origin !== 'todos') && (
        <div className="@3xl:flex">
          <ViewSwitch
            label={t('taxes.origin')}
            views={ORIGINS.map((value) => ({ value, label: t(`taxes.origin_${value}`), amount: amounts[value] }))}
            value={origin}
            onChange={(chosen) =>
              changeAndCloseRow({ origin: chosen, ...(chosen === 'bancos' && clearStoreAndCard(grouping)) })
            }
          />
        </div>
      )}
      <StatusTabs
        label={t('taxes.categories')}
        tabs={tabs}
        value={showsAllCategories ? 'todas' : category}
        onChange={(chosen) =>
          changeAndCloseRow({ category: chosen, grouping: showsAllCategories ? 'concepto' : grouping })
        }
      />
      <Toolbar
        lead={
          <ViewSwitch
            label={t('taxes.grouping')}
            views={addTranslatedLabels(groupings, t)}
            value={grouping}
            onChange={(chosen) => changeAndCloseRow({ grouping: chosen })}
          />
        }
      >
        <PaymentCardSelect
          choices={initialData.por_tarjeta}
          value={controls.tarjeta}
          onChange={(tarjeta) => (tarjeta ? changeAndCloseRow : change)({ tarjeta })}
        />
        {grouping !== 'evolucion' && (
          <SearchBox
            label={t('taxes.search')}
            placeholder={t('taxes.search_hint')}
            clearLabel={t('taxes.clear_search')}
            value={controls.typed}
            onChange={(typed) => (typed ? changeAndCloseRow : change)({ typed })}
            className="w-72"
          />
        )}
      </Toolbar>
      <ActiveFilterChips
        chips={buildActiveFilterChips([STORE, CARD], controls, t)}
        onClear={(filter) => changeAndCloseRow({ [filter]: undefined })}
      />
    </>
  )
}
