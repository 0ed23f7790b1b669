/*
 * Shows the country of the account and saves another one as soon as it is picked. A successful
 * save applies the region to the formats and writes it into the cached region, so the card changes
 * without waiting for a new request. Whether the save succeeds or fails, all cached queries are
 * then invalidated, and the card shows what the server reports.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { applyRegion } from '#core/applyRegion.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { GlobeAltIcon } from '#locale/brivokUiIcons.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { regionQuery } from '../accountQueries.ts'

export function CountryCard({ personal }: { personal: boolean }) {
  const t = useTexts(accountTexts)
  const cache = useQueryClient()
  // Until a region is stored, `actual` is empty: the select falls back to `AR`, and the hint with
  // currency and time zone is left out.
  const region = useQuery(regionQuery)
  const action = useAction()
  // Also the stem of the description's key, so each of the two titles needs a matching text that
  // ends in `_hint`.
  const title = personal ? 'acc.country_personal' : 'acc.country_company'

  // Has no `catch`, so a failure still reaches `action.run` and can be shown after the `finally`
  // block has run.
  async function save(country: string) {
    try {
      const { actual } = await apiClient.saveRegion(country)
      applyRegion(actual)
      // Replaces only `actual` and keeps the list of countries. If nothing is cached, the updater
      // returns undefined and the cache is left as it is.
      cache.setQueryData(regionQuery.queryKey, (known) => known && { ...known, actual })
    } finally {
      // Refetch everything: all figures depend on the region, which may have changed even if the response was lost.
      void cache.invalidateQueries()
    }
  }

  return (
    <PaneCard mark={<GlobeAltIcon />} title={t(title)} description={t(`${title}_hint`)}>
      <ScreenState query={region} loading={<PaneRowsSkeleton rows={1} />} className={SMALL_STATE}>
        {({ actual, paises }) => (
          <Field
            label={t('acc.country')}
            hint={actual && t('acc.region', { currency: actual.moneda, zone: actual.zona.replaceAll('_', ' ') })}
          >
            <Select
              value={actual?.codigo ?? 'AR'}
              busy={action.busy}
              onChange={({ target }) => action.run(() => save(target.value))}
            >
              {renderOptions(paises.map(({ codigo, nombre }) => [codigo, nombre]))}
            </Select>
          </Field>
        )}
      </ScreenState>
      <ActionLine error={action.error} />
    </PaneCard>
  )
}
