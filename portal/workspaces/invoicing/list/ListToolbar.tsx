/*
 * Renders the controls above the invoice list: state chips, search, state menu, refresh and
 * export. The chips and the menu read and set the same `state`, so they cannot disagree. The
 * numbers on the chips have two sources: the overview for the single states, and the list response
 * for the total. All changes go to `vouchers`, and nothing is stored here.
 */
import type { InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { RefreshButton } from '../../shared/page/RefreshButton.tsx'
import { countInvoicesInState, INVOICE_COUNT_LABELS, INVOICE_STATE_LABELS } from '../invoice/states.ts'
import type { StateFilter, VoucherList } from './useVoucherList.ts'

const INVOICE_LIST_FILTERS = ['issued', 'draft', 'queued', 'rejected'] as const

const STATE_OPTIONS = renderOptions({ '': 'Todos los estados', ...INVOICE_STATE_LABELS })

type Props = {
  vouchers: VoucherList
  stateCounts?: InvoicingOverview['states']
  exporting: boolean
  /**
   * Without this function the export button is not shown.
   */
  onExport?: () => void
}

export function ListToolbar({ vouchers, stateCounts, exporting, onExport }: Props) {
  // `state` is the current choice, while `list.data.state` belongs to the response on screen.
  // After a change from drafts to all, the first is cleared at once, but the old response still
  // counts only drafts, so the total stays hidden until the new one arrives.
  const { list, search, state, onState } = vouchers
  // Hide the total as long as the displayed rows are filtered by state, because it counts only these.
  const total = state || list.data?.state ? undefined : list.data?.total
  // A count of 0 becomes undefined, so that the chip shows no number instead of a zero. The same
  // applies to the total.
  const chips = INVOICE_LIST_FILTERS.map((value) => ({
    value,
    label: INVOICE_COUNT_LABELS[value],
    count: countInvoicesInState(stateCounts, value) || undefined,
  }))

  // During an export the button is marked with `aria-disabled` instead of `disabled`, because a
  // disabled button could not keep the keyboard focus. The cast of the menu's value relies on its
  // options being built from the state labels.
  return (
    <div className="grid @5xl:grid-cols-[auto_minmax(0,1fr)] grid-cols-1 items-center gap-x-3 gap-y-2 border-b p-3 low:gap-y-1.5 low:p-2 print:hidden">
      <FilterChips<StateFilter>
        label="Filtrar por estado"
        chips={[{ value: '', label: 'Todos', count: total || undefined }, ...chips]}
        value={state}
        onChange={onState}
      />
      <div className="flex min-w-0 flex-wrap items-center justify-end gap-2">
        <SearchBox
          label="Buscar comprobantes"
          placeholder="Buscar cliente, CUIT o número…"
          value={search}
          onChange={vouchers.onSearch}
          className="@5xl:max-w-72 min-w-0 flex-1 @max-lg:basis-full"
        />
        <Select
          aria-label="Estado del comprobante"
          value={state}
          onChange={({ target }) => onState(target.value as StateFilter)}
          className="field h-8 w-42 @max-lg:grow rounded-compact text-compact"
        >
          {STATE_OPTIONS}
        </Select>
        <RefreshButton label="Actualizar comprobantes" refreshing={list.isFetching} onClick={list.refetch} />
        {onExport && (
          <ActionButton
            type="button"
            title="Exportar esta vista a CSV"
            aria-label="Exportar esta vista a CSV"
            aria-disabled={exporting}
            onClick={onExport}
          >
            {exporting ? <InfinityLoader /> : <DownloadIcon />}
            <span className="@max-lg:hidden">CSV</span>
          </ActionButton>
        )}
      </div>
    </div>
  )
}
