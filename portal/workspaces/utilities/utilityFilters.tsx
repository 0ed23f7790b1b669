/*
 * Draws the controls that narrow the list of utility bills, and the chips that show which filters
 * are set. Both components receive the whole result of `useUtilityBills` as `list` and keep no
 * state of their own. A control passes `list.change` only the field it edits, and the new value
 * comes back through `list`. The tabs come from a plain function that is given the texts, so it
 * calls no hook.
 */
import type { UtilityState, UtilitySummary } from '#core/api/billRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { ActiveFilterChips } from '../shared/analytics/controls/GroupFilters.tsx'
import { RefreshButton } from '../shared/page/RefreshButton.tsx'
import type { UtilityBills } from './useUtilityBills.ts'
import { type UtilitiesTexts, useUtilitiesTexts } from './utilityLabels.tsx'

/**
 * Returns one tab for each state. The tab for bills of unknown state is left out if there are none, unless it is
 * chosen: it then explains why the list is empty.
 */
export function createStateTabs(summary: UtilitySummary | undefined, chosen: UtilityState | '', t: UtilitiesTexts) {
  // Until the summary has loaded, the counts are undefined. The first four tabs are returned even
  // then, but `sin_dato` is dropped unless it is chosen, because undefined counts as none. The
  // value `todas` exists only for the tabs: the filters express the same choice as an empty
  // `state`.
  const counts = [
    ['todas', summary?.facturas],
    ['vencida', summary?.vencidas.n],
    ['por_vencer', summary?.por_vencer.n],
    ['vigente', summary?.vigentes.n],
    ['sin_dato', summary?.sin_dato.n],
  ] as const
  return counts
    .filter(([value, count]) => value !== 'sin_dato' || count || value === chosen)
    .map(([value, count]) => ({ value, count, label: t(`sp.${value}`) }))
}

export function UtilityToolbar({ list }: { list: UtilityBills }) {
  const t = useUtilitiesTexts()
  // Without data the list is empty, and the select is left out instead of offering a single
  // option.
  const providers = list.providers.data ?? []
  return (
    <>
      {providers.length > 0 && (
        <Select
          aria-label={t('sp.empresa')}
          value={list.provider}
          onChange={({ target }) => list.change({ provider: target.value })}
          className="field h-8 @max-xl:w-full w-52 rounded-compact text-compact"
        >
          <option value="">{t('utilities.all_providers')}</option>
          {providers.map(({ empresa, nombre, facturas }) => (
            <option key={empresa} value={empresa}>{`${nombre} (${formatNumber(facturas)})`}</option>
          ))}
        </Select>
      )}
      <SearchBox
        label={t('sp.buscar')}
        value={list.typed}
        onChange={(typed) => list.change({ typed })}
        className="w-72 @max-xl:flex-1"
      />
      <RefreshButton label={t('utilities.refresh')} refreshing={list.refreshing} onClick={list.refresh} />
    </>
  )
}

/**
 * The chip ids must be the field names of the filters, because `onClear` uses the id as the key to
 * empty. The search chip shows the delayed `search`, but clearing it empties `typed`, from which
 * `search` follows.
 */
export function ActiveFilters({ list: { providerName, state, search, change, clear } }: { list: UtilityBills }) {
  const t = useUtilitiesTexts()
  return (
    <div className="flex flex-wrap items-center gap-2">
      <ActiveFilterChips
        chips={[
          { id: 'provider', name: providerName },
          { id: 'state', name: state ? t(`sp.${state}`) : undefined },
          { id: 'typed', name: search ? `“${search}”` : undefined },
        ]}
        onClear={(filter) => change({ [filter]: '' })}
      />
      <ActionButton type="button" variant="ghost" size="sm" onClick={clear}>
        {t('utilities.clear_all')}
      </ActionButton>
    </div>
  )
}
