import { type RefObject, useMemo } from 'react'
import type { AccountSide, CurrentAccountRow, CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { Toolbar } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { ListCard } from '#workspaces/shared/analytics/Workspace.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import { WriteResultAlert } from '#workspaces/shared/page/PageAlerts.tsx'
import { type AccountControls, accountKey } from './accountControls.ts'
import { useAccountTexts } from './accountTexts.ts'
import { createAccountColumns } from './createAccountColumns.tsx'
import { ScrollWithOpenRow } from './ScrollWithOpenRow.tsx'
import { AccountStatementPanel } from './statement/AccountStatementPanel.tsx'
import { usePaymentWrites } from './statement/usePaymentWrites.ts'

const STATUSES = ['todos', 'con_saldo', 'vencidos', 'al_dia', 'saldados'] as const

type Props = {
  source: WorkspaceSource<CurrentAccountsWorkspaceData, CurrentAccountRow>
  /**
   * Whether the displayed rows are customers or suppliers. While another tab is loading, they are still those of the
   * previous tab.
   */
  side: AccountSide
  controls: AccountControls
  change: ChangeControls<AccountControls>
  leaveFormRef: RefObject<ConfirmLeaving | null>
}

export function AccountList({ source, side, controls, change, leaveFormRef }: Props) {
  const t = useAccountTexts()
  const keys = source.rows.map(accountKey)
  const payments = usePaymentWrites(keys, source.isFetching)
  const columns = useMemo(() => createAccountColumns(side, t), [side, t])

  const chips = STATUSES.map((value) => ({ value, label: t(`cc.${value}`) }))
  const toolbar = (
    <Toolbar
      lead={
        <FilterChips
          label={t('cc.status')}
          chips={chips}
          value={controls.status}
          onChange={(status) => change({ status })}
        />
      }
    >
      <SearchBox
        label={t('cc.search')}
        value={controls.typed}
        onChange={(typed) => change({ typed })}
        className="w-64"
      />
    </Toolbar>
  )

  return (
    <ListCard source={source} controls={toolbar}>
      {({ hoy }) => (
        <ScrollWithOpenRow rows={source.rows} request={JSON.stringify(source.dataQuery)}>
          {/* Above the next payment, the last one's success message would cover the customer's name on a phone. */}
          <StickyMessage scrollsAway={keys.includes(controls.open ?? '') && !payments.writes.error}>
            {payments.listNotice && <WriteResultAlert writes={payments.listNotice} />}
          </StickyMessage>
          <ExpandableRowList
            label={t(`cc.tab_${side}`)}
            columns={columns}
            rows={source.rows}
            rowKey={accountKey}
            nameOf={({ nombre }) => nombre}
            sort={controls.sort}
            onSort={(sort) => change({ sort })}
            open={controls.open}
            onOpen={(open) => change({ open })}
            detail={(row) => (
              <AccountStatementPanel row={row} hoy={hoy} payments={payments} leaveFormRef={leaveFormRef} />
            )}
            empty={t('cc.no_match')}
            footer={source.footer}
            noun={t('cc.noun')}
          />
        </ScrollWithOpenRow>
      )}
    </ListCard>
  )
}
