import { type RefObject, useMemo } from 'react'
import type { AccountSide, CurrentAccountRow, CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import type { LeaveForm } from '#kit/fields/useLeaveCheck.ts'
import { Toolbar } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { Change } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { OpenRowList } from '#workspaces/shared/analytics/tables/OpenRowList.tsx'
import { ListCard } from '#workspaces/shared/analytics/Workspace.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import { WriteNotice } from '#workspaces/shared/page/Notices.tsx'
import { accountColumns } from './accountColumns.tsx'
import { type AccountControls, accountKey } from './accountControls.ts'
import { useAccountTexts } from './accountTexts.ts'
import { OpenRowAnchor } from './OpenRowAnchor.tsx'
import { AccountStatementPanel } from './statement/AccountStatementPanel.tsx'
import { usePaymentWrites } from './statement/usePaymentWrites.ts'

const STATUSES = ['todos', 'con_saldo', 'vencidos', 'al_dia', 'saldados'] as const

type Props = {
  source: WorkspaceSource<CurrentAccountsWorkspaceData, CurrentAccountRow>
  /** Whether the rows are customers or suppliers. If the user changes the tab, this changes only with the new rows. */
  side: AccountSide
  controls: AccountControls
  change: Change<AccountControls>
  leaveFormRef: RefObject<LeaveForm | null>
}

export function AccountList({ source, side, controls, change, leaveFormRef }: Props) {
  const t = useAccountTexts()
  const keys = source.rows.map(accountKey)
  const payments = usePaymentWrites(keys, source.isFetching)
  const columns = useMemo(() => accountColumns(side, t), [side, t])

  const chips = STATUSES.map((value) => ({ value, label: t(`cc.${value}`) }))
  const toolbar = (
    <>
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
      {payments.listNotice && <WriteNotice writes={payments.listNotice} />}
    </>
  )

  return (
    <ListCard source={source} controls={toolbar}>
      {({ hoy }) => (
        <OpenRowAnchor rows={source.rows} request={JSON.stringify(source.dataQuery)}>
          <OpenRowList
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
        </OpenRowAnchor>
      )}
    </ListCard>
  )
}
