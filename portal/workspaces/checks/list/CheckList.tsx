/*
 * Shows the loaded checks as rows that expand into their details. Rows and footer come from the
 * shared source, and a new sort goes back through `change`, which alters the query instead of
 * sorting here. The key of the open row is kept in the parent's store, so it outlives this
 * component when the user switches views.
 */
import { useMemo } from 'react'
import { type Store, useStore } from '#base/store.ts'
import type { CheckRecord, ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { CheckDetail } from '../check/CheckDetail.tsx'
import { type ControlProps, keyOfCheck } from '../checkControls.ts'
import { numberOrIdOfCheck, useCheckTexts } from '../checkLabels.ts'
import { createCheckColumns } from './createCheckColumns.tsx'

type Props = ControlProps & {
  source: WorkspaceSource<ChecksWorkspaceData, CheckRecord>
  /** The key of the open row. It is in a store, so that opening a row re-renders only the list. */
  openRow: Store<string | undefined>
  /**
   * Used only to request the details of the open row.
   */
  sociedad?: string
}

export function CheckList({ source, controls, change, openRow, sociedad }: Props) {
  const t = useCheckTexts()
  // Keeps the same column definitions between renders until the texts change.
  const columns = useMemo(() => createCheckColumns(t), [t])
  return (
    <ExpandableRowList
      label={t('chk.checks')}
      columns={columns}
      rows={source.rows}
      rowKey={keyOfCheck}
      nameOf={numberOrIdOfCheck}
      sort={controls.sort}
      onSort={(sort) => change({ sort })}
      open={useStore(openRow)}
      onOpen={openRow.set}
      detail={(row) => <CheckDetail row={row} sociedad={sociedad} />}
      empty={t('chk.no_match')}
      footer={source.footer}
      noun={t('chk.noun')}
    />
  )
}
