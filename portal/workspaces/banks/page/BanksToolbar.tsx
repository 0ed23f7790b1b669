/*
 * Renders the controls beside the bank tabs and decides which of them appear from the page's mode,
 * the selected tab, the report and the user's permissions. The controls read the shared state in
 * `banks` and change it through its functions. Only the reconciliation link makes a query of its
 * own, for the board's sections, to find its destination.
 */
import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { useCan } from '#core/access.ts'
import { path, withQuery } from '#core/api/path.ts'
import { boardQuery } from '#core/queries.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { openSettings } from '#kit/navStore.ts'
import { ArrowUpRightIcon, DownloadIcon, FilterIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { ViewSwitch } from '../../shared/analytics/controls/Switches.tsx'
import { RefreshButton } from '../../shared/page/RefreshButton.tsx'
import { currencyLabel } from '../bankLabels.ts'
import { countActiveFilters } from './bankFilters.ts'
import type { Banks } from './useBanksPage.ts'

/** On a phone, the buttons show only their icons. */
const LABEL_CLASS = '@max-xl:sr-only'
const BUTTON_CLASS = '@max-xl:px-2'

/** Opens the first section with a bank reconciliation or, if there is none, the page that reconciles card sales. */
function ReconcileLink({ live }: { live: boolean }) {
  // When the page is not live, this query sends no request. Until there are sections, the empty
  // default makes the link lead to `/conciliacion`.
  const { data: sections = [] } = useQuery({ ...boardQuery, staleTime: 60_000, enabled: live })
  // A section without the widget adds an empty array, which `flatMap` removes, so the first
  // element is the first match in board order. If section 3 has no such widget and section 7 has
  // one, the link opens `/s/7` with the widget's tab in `vista`.
  const [sectionUrl] = sections.flatMap(({ id, widgets }) => {
    const widget = widgets.find(({ tipo }) => tipo === 'conciliacion_bancaria')
    return widget ? withQuery(path`/s/${id}`, { vista: widget.pestana }) : []
  })
  return (
    <Link to={sectionUrl ?? '/conciliacion'} className={buttonVariants()}>
      Conciliar <ArrowUpRightIcon />
    </Link>
  )
}

function FiltersButton({ banks: { filters, panelOpen, setPanelOpen, id } }: { banks: Banks }) {
  // The search is not counted: a bank, a currency and a search give 2.
  const count = countActiveFilters(filters.values)
  // `FilterPanel` builds the same id, and `BanksView` mounts it only while the panel is open, so
  // `aria-controls` is set only then. Change the id in both places together.
  return (
    <ActionButton
      type="button"
      variant={panelOpen || count ? 'secondary' : 'outline'}
      aria-expanded={panelOpen}
      aria-controls={panelOpen ? `${id}-bank-filters` : undefined}
      onClick={() => setPanelOpen(!panelOpen)}
    >
      <FilterIcon />
      Filtros{' '}
      {count > 0 && (
        <span className="figures grid size-4.5 place-items-center rounded-full bg-accent text-accent-foreground text-pill">
          {count}
        </span>
      )}
    </ActionButton>
  )
}

export function BanksToolbar({ banks }: { banks: Banks }) {
  const { report, list, live, exporting } = banks
  const can = useCan()
  // Outside the summary, the list stays empty and the switch is hidden. Totals in ARS and USD give
  // two choices, while a single currency needs no switch.
  const currencies = banks.tab === 'resumen' && report ? report.totales.map(({ moneda }) => moneda) : []
  // The last report decides whether the export button exists, and the current one whether it can
  // be used. It is disabled during an export, when the count is 0 or there is no report, and while
  // the rows still belong to the previous filters.
  return (
    <>
      {currencies.length > 1 && (
        <div className="@max-xl:order-last mr-auto @max-xl:w-full **:[button]:grow **:[button]:justify-center">
          <ViewSwitch
            label="Moneda del resumen"
            views={currencies.map((code) => ({ value: code, label: currencyLabel(code) }))}
            value={banks.totals?.moneda}
            onChange={banks.setSummaryCurrency}
          />
        </div>
      )}
      {live && <FiltersButton banks={banks} />}
      {live && <RefreshButton label="Actualizar bancos" refreshing={list.isFetching} onClick={list.refetch} />}
      <ReconcileLink live={live} />
      {!banks.preview && can('conexiones') && (
        <ActionButton type="button" className={BUTTON_CLASS} onClick={() => openSettings('conexiones')}>
          <PlusIcon />
          <span className={LABEL_CLASS}>Conectar banco</span>
        </ActionButton>
      )}
      {banks.lastReport?.puedeExportar && (
        <ActionButton
          type="button"
          className={BUTTON_CLASS}
          disabled={exporting.busy || !report?.cantidad || list.isPlaceholderData}
          onClick={banks.exportMovements}
        >
          <DownloadIcon />
          <span className={LABEL_CLASS}>{exporting.busy ? 'Preparando…' : 'Exportar'}</span>
        </ActionButton>
      )}
    </>
  )
}
