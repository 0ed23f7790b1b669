import { useRef } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { CustomersIcon, UsersIcon } from '#locale/brivokUiIcons.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { CurrencySwitch, Toolbar } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { createPaging } from '#workspaces/shared/analytics/data/createPaging.ts'
import { type ChangeControls, useControls, useDebouncedSearch } from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { EmptyWorkspace, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { AccountList } from './AccountList.tsx'
import { AccountTotals } from './AccountTotals.tsx'
import { AgingCard } from './AgingCard.tsx'
import {
  type AccountControls,
  accountKey,
  buildAccountsQuery,
  controlsForSide,
  FRESH_MS,
  initialAccountControls,
} from './accountControls.ts'
import { useAccountTexts } from './accountTexts.ts'
import { createAccountsCsv } from './createAccountsCsv.ts'

const SEARCH_DELAY_MS = 240
const PAGING = createPaging(accountKey)

export function CurrentAccountsWorkspace({ d: payload, preview }: WorkspaceProps<CurrentAccountsWorkspaceData>) {
  const t = useAccountTexts()
  const [controls, set] = useControls(initialAccountControls(payload))
  const leaveFormRef = useRef<ConfirmLeaving>(null)
  // Any change may remove the open account from the list. If its payment form contains unsaved input, ask for
  // confirmation first.
  const change: ChangeControls<AccountControls> = (patch) =>
    leaveFormRef.current ? leaveFormRef.current(() => set(patch)) : set(patch)
  const search = useDebouncedSearch(controls.typed, SEARCH_DELAY_MS)
  const source = useWorkspaceData({
    name: 'current-accounts-workspace',
    fetch: apiClient.currentAccountsWorkspace,
    query: buildAccountsQuery(controls, search),
    initialQuery: buildAccountsQuery(initialAccountControls(payload)),
    paging: PAGING,
    staleTime: FRESH_MS,
    payload,
    preview,
  })
  const { data, dataQuery, isPreviousData } = source

  if (preview && !payload) {
    return (
      <EmptyWorkspace>
        <UsersIcon className="mx-auto mb-2 size-6" />
        {t('cc.none')}
      </EmptyWorkspace>
    )
  }

  const sides = [
    { value: 'clientes', label: t('cc.tab_clientes'), icon: UsersIcon },
    { value: 'proveedores', label: t('cc.tab_proveedores'), icon: CustomersIcon },
  ] as const
  const tabs = (
    <div className="min-w-0 grow basis-80">
      <ViewTabs
        label={t('cc.title')}
        overflow="scroll"
        items={sides}
        value={controls.side}
        onChange={(side) => side !== controls.side && change(controlsForSide(side))}
      />
    </div>
  )

  return (
    <Workspace source={source}>
      <Toolbar lead={tabs}>
        {data && (
          <>
            <CurrencySwitch
              currencies={data.monedas ?? []}
              value={data.moneda_activa}
              onChange={(currency) => change({ currency, open: undefined })}
            />
            <div className="contents print:hidden">
              <CsvButton
                label="CSV"
                disabled={isPreviousData || !source.rows.length}
                file={async () => createAccountsCsv(await source.fetchAll(), dataQuery.tipo, data.moneda_activa, t)}
              />
            </div>
          </>
        )}
      </Toolbar>
      <Overview source={source}>
        {(shown) => (
          <>
            <AccountTotals data={shown} side={dataQuery.tipo} />
            <AgingCard data={shown} chosen={controls.bucket} onChoose={(bucket) => change({ bucket })} />
          </>
        )}
      </Overview>
      <AccountList
        source={source}
        side={dataQuery.tipo}
        controls={controls}
        change={change}
        leaveFormRef={leaveFormRef}
      />
    </Workspace>
  )
}
