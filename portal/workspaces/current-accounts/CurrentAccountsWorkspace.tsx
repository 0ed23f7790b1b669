import { useRef } from 'react'
import { useLocation } from 'react-router'
import { apiClient } from '#core/api/apiClient.ts'
import type { CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import type { LeaveForm } from '#kit/fields/useLeaveCheck.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { CustomersIcon, UsersIcon } from '#locale/brivokUiIcons.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { CurrencySwitch, Toolbar } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { pagesOf } from '#workspaces/shared/analytics/data/pagesOf.ts'
import { type Change, useControls, useSettledSearch } from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { EmptyWorkspace, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { askedAccount } from '../shared/askedAccount.ts'
import { AccountList } from './AccountList.tsx'
import { AccountTotals } from './AccountTotals.tsx'
import { AgingCard } from './AgingCard.tsx'
import {
  type AccountControls,
  accountKey,
  accountsRequest,
  FRESH_MS,
  openedOn,
  startOf,
  turnTo,
} from './accountControls.ts'
import { accountsFile } from './accountsFile.ts'
import { useAccountTexts } from './accountTexts.ts'

const SEARCH_DELAY_MS = 240
const PAGING = pagesOf(accountKey)

export function CurrentAccountsWorkspace({ d, preview }: WorkspaceProps<CurrentAccountsWorkspaceData>) {
  const t = useAccountTexts()
  const asked = askedAccount(useLocation().state)
  const [controls, set] = useControls(asked ? openedOn(asked) : startOf(d))
  const leaving = useRef<LeaveForm>(null)
  // Any of them may take the open account out of the list: a search, a filter, another order.
  const change: Change<AccountControls> = (patch) => (leaving.current ? leaving.current(() => set(patch)) : set(patch))
  const search = useSettledSearch(controls.typed, SEARCH_DELAY_MS)
  const source = useWorkspaceData({
    name: 'current-accounts-workspace',
    fetch: apiClient.currentAccountsWorkspace,
    asked: accountsRequest(controls, search),
    start: accountsRequest(startOf(d)),
    paging: PAGING,
    staleTime: FRESH_MS,
    d,
    preview,
  })
  const { data, answered, outdated } = source

  if (preview && !d) {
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
        onChange={(side) => side !== controls.side && change(turnTo(side))}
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
                disabled={outdated || !source.rows.length}
                file={async () => accountsFile(await source.fetchAll(), answered.tipo, data.moneda_activa, t)}
              />
            </div>
          </>
        )}
      </Toolbar>
      <Overview source={source}>
        {(shown) => (
          <>
            <AccountTotals data={shown} side={answered.tipo} />
            <AgingCard data={shown} chosen={controls.bucket} onChoose={(bucket) => change({ bucket })} />
          </>
        )}
      </Overview>
      <AccountList
        source={source}
        side={answered.tipo}
        answersSearch={!outdated && search === controls.typed.trim()}
        controls={controls}
        change={change}
        leaving={leaving}
      />
    </Workspace>
  )
}
