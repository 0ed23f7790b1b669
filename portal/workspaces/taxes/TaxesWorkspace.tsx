/*
 * Renders the taxes section from a payload that its parent has already loaded, and asks for other
 * data as the user changes the controls. One `controls` object drives the request, the toolbar and
 * the list, and both toolbar and tables alter it through `change`. The workspace source turns the
 * current request into the data that the overview and the list card receive. The chosen grouping
 * then decides which table appears in the card.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { TaxesWorkspaceData } from '#core/api/taxRecords.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { sectionFilterKey } from '#workspaces/shared/analytics/data/listControls.ts'
import { useControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ServerPeriodNote } from '#workspaces/shared/analytics/figures/ServerPeriodNote.tsx'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { ConceptTable } from './concepts/ConceptTable.tsx'
import { TaxesOverview } from './TaxesOverview.tsx'
import { TaxesToolbar } from './TaxesToolbar.tsx'
import { buildTaxesRequest, INITIAL_CONTROLS, isStoreOrCard, KEPT_CONTROLS } from './taxesControls.ts'
import { useTaxesTexts } from './taxesTexts.ts'
import { TaxBreakdownTable } from './views/TaxBreakdownTable.tsx'
import { TaxMonthsTable } from './views/TaxMonthsTable.tsx'

type Props = WorkspaceProps<TaxesWorkspaceData>

function Taxes({ d: payload, filtros = {}, preview }: Props & { d: TaxesWorkspaceData }) {
  const [controls, change] = useControls(INITIAL_CONTROLS, sectionFilterKey(payload.periodo, filtros), KEPT_CONTROLS)
  // Both queries come from the same function, payload and filters, and differ just in the
  // controls. While the controls have their initial values, the two calls therefore get equal
  // arguments, and `payload` can stand for the answer.
  const source = useWorkspaceData({
    name: 'tax-workspace-drill',
    fetch: apiClient.taxWorkspace,
    query: buildTaxesRequest(payload, filtros, controls),
    initialQuery: buildTaxesRequest(payload, filtros, INITIAL_CONTROLS),
    payload,
    preview,
  })
  // Taken from the payload rather than from the data given to `renderView`, so a control that
  // loads narrower data does not change the decision about the bank badge. Without `por_origen`
  // both values are undefined and no badge is shown.
  const { liquidaciones, bancos } = payload.resumen.por_origen ?? {}

  function renderView(data: TaxesWorkspaceData) {
    const { grouping, origin, typed } = controls
    if (grouping === 'evolucion') return <TaxMonthsTable months={data.evolucion} />
    // Stores and cards share one component, so the `key` remounts it when the user switches
    // between them and no state is carried over. The grouping also names the data field and the
    // control to set: selecting a group stores it under that name and moves on to its concepts.
    if (isStoreOrCard(grouping)) {
      return (
        <TaxBreakdownTable
          key={grouping}
          kind={grouping}
          rows={data[`por_${grouping}`]}
          search={typed}
          // Clear the search. The name of the store would match none of its taxes.
          onSelect={(group) => change({ [grouping]: group, grouping: 'concepto', typed: '', open: undefined })}
        />
      )
    }
    // The early returns have narrowed `grouping` to a concept grouping, but not
    // `controls.grouping`, hence the spread that puts the narrowed value back.
    return (
      <ConceptTable
        data={data}
        dataQuery={source.dataQuery}
        controls={{ ...controls, grouping }}
        change={change}
        showsBankBadge={liquidaciones != null && (bancos != null || origin === 'bancos')}
      />
    )
  }

  return (
    <Workspace source={source}>
      <ServerPeriodNote period={payload.periodo} filters={filtros} />
      <Overview source={source}>{(data) => <TaxesOverview data={data} />}</Overview>
      <ListCard
        source={source}
        controls={<TaxesToolbar initialData={payload} rows={source.data?.filas} controls={controls} change={change} />}
      >
        {renderView}
      </ListCard>
    </Workspace>
  )
}

export function TaxesWorkspace({ d: payload, ...props }: Props) {
  const t = useTaxesTexts()
  // The check stays outside `Taxes`, whose hooks read the payload at once and must not be skipped
  // between renders.
  return payload ? <Taxes d={payload} {...props} /> : <EmptyWorkspace>{t('taxes.none')}</EmptyWorkspace>
}
