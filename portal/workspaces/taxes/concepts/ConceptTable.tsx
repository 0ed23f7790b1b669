/*
 * Lists the taxes by concept, province or platform, and lets a row open to show its days. The
 * server's rows are filtered, grouped and sorted in that order, and the columns are then built
 * from the same result, so that the footers add up what is listed. Sort order and open row live in
 * the parent's controls and are changed through `change`.
 */
import { useMemo } from 'react'
import type { TaxesWorkspaceData } from '#core/api/taxRecords.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { sortByValue } from '#workspaces/shared/analytics/tables/sorting.ts'
import { TaxDailyPanel } from '../daily/TaxDailyPanel.tsx'
import type { ConceptGrouping, TaxesControls, TaxesRequest } from '../taxesControls.ts'
import { useTaxesTexts } from '../taxesTexts.ts'
import { createTaxGroupColumns } from './createTaxGroupColumns.tsx'
import { filterTaxConcepts, groupTaxRows, type TaxGroupRow } from './taxGroups.ts'

/**
 * The keys must match the `key` of the columns from `createTaxGroupColumns`, because `sort.key`
 * selects the function here.
 */
const SORT_VALUES: Record<string, (row: TaxGroupRow) => unknown> = {
  nombre: (row) => row.titulo,
  base: (row) => row.base,
  // A row can lack an effective rate although the server sent a reported range. It is then sorted
  // by the upper end, or by the lower end if that is missing too.
  alicuota: (row) => row.alicuota_efectiva ?? row.alicuota_max ?? row.alicuota_min,
  liquidaciones: (row) => row.liquidaciones,
  importe: (row) => row.importe,
}

type Props = {
  data: TaxesWorkspaceData
  /**
   * The parameters of `data`. The open row is requested with the same parameters, so that its days add up to the row.
   */
  dataQuery: TaxesRequest
  controls: TaxesControls & { grouping: ConceptGrouping }
  change: ChangeControls<TaxesControls>
  showsBankBadge: boolean
}

export function ConceptTable({ data, dataQuery, controls, change, showsBankBadge }: Props) {
  const t = useTaxesTexts()
  const { category, typed, grouping, sort } = controls
  const gross = data.resumen.bruto_liquidado
  const head = t(grouping === 'provincia' ? 'taxes.head_province' : 'taxes.head_concept')

  // `data.filas` is passed a second time, unfiltered, so that grouping can tell which rows the
  // category or the search removed. Without gross amounts by platform, the empty object makes the
  // rates fall back to the total gross.
  const rows = useMemo(() => {
    const settled = { total: gross, byPlatform: data.bruto_por_plataforma ?? {} }
    const groups = groupTaxRows(filterTaxConcepts(data.filas, category, typed), data.filas, grouping, t, settled)
    return sortByValue(groups, (row) => SORT_VALUES[sort.key]?.(row), sort.dir, 'lowest')
  }, [data, gross, category, typed, grouping, sort, t])
  const columns = useMemo(
    () => createTaxGroupColumns({ head, rows, gross, showsBankBadge }, t),
    [head, rows, gross, showsBankBadge, t],
  )

  // In the filters of the open row, `data.periodo` is spread last, so its values win over
  // parameters of the same name in `dataQuery`.
  return (
    <ExpandableRowList
      label={head}
      columns={columns}
      rows={rows}
      rowKey={({ id }) => id}
      nameOf={({ titulo }) => titulo}
      toggleLabels={{ head: t('taxes.daily'), labelOf: (name) => t('taxes.daily_of', { name }) }}
      sort={sort}
      onSort={(next) => change({ sort: next })}
      open={controls.open}
      onOpen={(open) => change({ open })}
      detail={(row) => <TaxDailyPanel row={row} filters={{ ...dataQuery, ...data.periodo }} />}
      empty={t(grouping === 'provincia' ? 'taxes.no_provinces' : 'taxes.no_concepts')}
    />
  )
}
