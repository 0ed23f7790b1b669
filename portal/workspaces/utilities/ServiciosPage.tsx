/*
 * Puts together the page of utility bills. Tiles, tabs, toolbar, ranking and list share the
 * filters held by `useUtilityBills`, and a change in one of them goes through that hook and comes
 * back to all as new props. The page itself stores only which bill is open. It also describes the
 * active filters in words for the assistant.
 */
import { useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { joinWithDots } from '#base/text.ts'
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { UTILITY_BILL_CACHE_KEYS } from '#widgets/useMarkBillPaid.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { ProviderRanking } from './ProviderRanking.tsx'
import { UtilityBillDrawer } from './UtilityBillDrawer.tsx'
import { UtilityBillsCard } from './UtilityBillsCard.tsx'
import { UtilityTiles } from './UtilityTiles.tsx'
import { useUtilityBills, utilityBillKey } from './useUtilityBills.ts'
import { ActiveFilters, createStateTabs, UtilityToolbar } from './utilityFilters.tsx'
import { formatBillCount, formatProviderCount, useUtilitiesTexts } from './utilityLabels.tsx'

export function ServiciosPage() {
  const t = useUtilitiesTexts()
  const list = useUtilityBills()
  // Stores the key instead of the bill, so that the drawer shows the bill's current data after a
  // refetch.
  const [openKey, setOpenKey] = useState<string>()
  const { provider, providerName, state, search, change } = list
  const summary = list.summary.data
  // Also undefined while the list has no data. The state update below runs during rendering, and
  // it cannot loop, because the key is empty in the next pass.
  const openBill = list.bills.data?.facturas.find((bill) => utilityBillKey(bill) === openKey)
  // If the open bill disappears from the list, close it. Otherwise it would open again when it reappears.
  if (openKey && !openBill) setOpenKey(undefined)

  // Takes the labels as parameters because the text is needed with Spanish labels for
  // `description` and with those of the user's language for `shown`. The name of the state comes
  // from `t` in both. A result is "Proveedor: Gas del Sur · Estado: Vencida".
  const describeFilters = (providerLabel: string, stateLabel: string, searchLabel: string) =>
    joinWithDots(
      providerName && `${providerLabel}: ${providerName}`,
      state && `${stateLabel}: ${t(`sp.${state}`)}`,
      search && `${searchLabel}: "${search}"`,
    )

  // The subtitle falls back to the tagline and the tiles are left out both before the summary
  // arrives and when it counts no bills. The ranking gets an empty list until then and renders
  // nothing.
  return (
    <OperationalPage
      translated
      icon={ReceiptIcon}
      title={t('sp.titulo')}
      subtitle={
        summary?.facturas
          ? joinWithDots(formatBillCount(summary.facturas, t), formatProviderCount(summary.por_empresa.length, t))
          : t('utilities.tagline')
      }
      figures={[list.summary, list.providers]}
      refreshing={list.refreshing}
      tiles={
        summary &&
        summary.facturas > 0 && (
          <UtilityTiles summary={summary} state={state} onChange={(chosen) => change({ state: chosen })} />
        )
      }
      tabs={{
        label: t('sp.titulo'),
        idBase: 'servicios',
        items: createStateTabs(summary, state, t),
        value: state || 'todas',
        // The tabs need a value for "no state", which the filter expresses as an empty string.
        // `todas` is translated here and, in the other direction, in `value`.
        onChange: (tab) => change({ state: tab === 'todas' ? '' : tab }),
      }}
      toolbar={<UtilityToolbar list={list} />}
      strip={
        // Keep this element even without chips, because it takes the focus when the user removes the last chip. While
        // it is empty, it takes no space.
        <div ref={focusAncestorOnRemoval} className="outline-none empty:absolute">
          {list.isFiltered && <ActiveFilters list={list} />}
        </div>
      }
      assistant={{
        section: 'servicios',
        keys: UTILITY_BILL_CACHE_KEYS,
        description: describeFilters('Proveedor', 'Estado', 'Búsqueda'),
        shown: t.pick(
          describeFilters('Proveedor', 'Estado', 'Búsqueda'),
          describeFilters('Provider', 'Status', 'Search'),
          describeFilters('Fornecedor', 'Estado', 'Busca'),
        ),
      }}
    >
      <div className="grid @5xl:grid-cols-3 grid-cols-1 items-start gap-4">
        <UtilityBillsCard list={list} onOpen={setOpenKey} className="@5xl:not-only:col-span-2 only:col-span-full" />
        <ProviderRanking
          providers={summary?.por_empresa ?? []}
          chosen={provider}
          onChoose={(key) => change({ provider: key })}
        />
      </div>
      {openBill && (
        <UtilityBillDrawer
          bill={openBill}
          onClose={() => setOpenKey(undefined)}
          onSeeProvider={openBill.empresa === provider ? undefined : () => change({ provider: openBill.empresa })}
        />
      )}
    </OperationalPage>
  )
}
