/*
 * Joins the section's filters, the user's own controls and the delayed search text into one
 * request, and shows the result as an overview and a list. Overview, chips and toolbar all work on
 * the same `controls` through `change`, so a choice made in one is reflected in the others and in
 * the next request. `useWorkspaceData` supplies the data, the paging and the loading state to all
 * of them.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { PromotedSaleRow, PromotionsWorkspaceData } from '#core/api/promotionRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { InstallmentsIcon } from '#locale/brivokUiIcons.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { ActiveFilterChips } from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import { createPaging, platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import {
  useChangeAndScrollToList,
  useControls,
  useDebouncedSearch,
  useResetOnSectionFilterChange,
} from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { PromotionsOverview } from './overview/PromotionsOverview.tsx'
import { PromotionsToolbar } from './PromotionsToolbar.tsx'
import { buildPromotionsRequest, GROUP_FILTERS, INITIAL_CONTROLS } from './promotionsControls.ts'
import { usePromotionsTexts } from './promotionsTexts.ts'
import { ChosenPromotionsView } from './views/ChosenPromotionsView.tsx'

/**
 * Created once outside the component, so each render passes the same object.
 */
const PAGING = createPaging<PromotedSaleRow>(platformRowKey)
const SEARCH_DELAY_MS = 260
const FRESH_MS = 15_000

export function PromotionsWorkspace({ d: payload, filtros = {}, preview }: WorkspaceProps<PromotionsWorkspaceData>) {
  const t = usePromotionsTexts()
  const [controls, change] = useControls(INITIAL_CONTROLS)
  // The section calls a store `comercio`, while the controls call it `sucursal`. The renaming lets
  // the reset below match the section's filters to the user's by name.
  const { plataforma, comercio: sucursal, tarjeta, cuotas } = filtros
  // When a section filter changes, the user's own filter of the same name is dropped, or it would
  // keep overriding the newer choice. The other filters stay.
  useResetOnSectionFilterChange({ plataforma, sucursal, tarjeta, cuotas }, change)
  const { changeAndScroll, listCard } = useChangeAndScrollToList(change)
  // `controls.typed` follows each keystroke for the search box, while the request uses this
  // delayed copy.
  const search = useDebouncedSearch(controls.typed, SEARCH_DELAY_MS)
  // `query` follows the user's choices. `initialQuery` has the same section filters but untouched
  // controls.
  const source = useWorkspaceData({
    name: 'promotions-workspace',
    fetch: apiClient.promotionsWorkspace,
    query: buildPromotionsRequest(filtros, controls, search),
    initialQuery: buildPromotionsRequest(filtros, INITIAL_CONTROLS),
    paging: PAGING,
    staleTime: FRESH_MS,
    payload,
    preview,
  })

  // If the user's own filters cause the empty result, keep the controls, so that the user can remove the filters.
  const hasFilters =
    GROUP_FILTERS.some((pick) => controls[pick]) || controls.status !== 'todas' || controls.typed !== ''
  const emptyMessage = (
    <span className="grid justify-items-center gap-2">
      <InstallmentsIcon className="size-6" />
      {t('promo.none')}
    </span>
  )
  // Replaces the whole workspace only when a finished, current answer has no summary and the user
  // has set no filter. With the status `cuotas` and no sales, for example, the toolbar stays and
  // the same message appears inside the list card. Previous data and errors are excluded, because
  // neither shows that the current request found nothing.
  if (source.data && !source.data.resumen && !source.isPreviousData && !source.error && !hasFilters) {
    return <EmptyWorkspace>{emptyMessage}</EmptyWorkspace>
  }

  // The overview needs a summary, so it is left out without one, while the chips and the toolbar
  // remain. Clearing a chip sets its filter to undefined.
  return (
    <Workspace source={source}>
      {source.data?.resumen && (
        <Overview source={source}>
          {(data) => (
            <PromotionsOverview data={data} tier={controls.cuotas} change={change} changeAndScroll={changeAndScroll} />
          )}
        </Overview>
      )}
      <ActiveFilterChips
        lead={t('promo.picks')}
        chips={GROUP_FILTERS.map((id) => ({ id, name: controls[id]?.nombre }))}
        onClear={(pick) => change({ [pick]: undefined })}
      />
      <ListCard
        ref={listCard}
        source={source}
        controls={<PromotionsToolbar source={source} controls={controls} change={change} />}
      >
        {(data) =>
          data.resumen ? (
            <ChosenPromotionsView
              data={data}
              list={source}
              sociedad={filtros.sociedad}
              controls={controls}
              change={change}
            />
          ) : (
            <EmptyState>{emptyMessage}</EmptyState>
          )
        }
      </ListCard>
    </Workspace>
  )
}
