import { useDeferredValue, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { errorMessage } from '#core/api/errors.ts'
import { ARCA_PAGE_SIZE, arcaVoucherKey } from '#core/api/invoicing/billingList.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { ArcaDirection, ArcaVoucherPage } from '#core/api/invoicing/listRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { ArcaTable } from './ArcaTable.tsx'
import { DIRECTIONS, exportArcaCsv, formatArcaDate } from './arcaVouchers.ts'

const TITLE = 'Comprobantes en ARCA'
const LOADING = 'Cargando comprobantes de ARCA…'
const TABS = (['emitidos', 'recibidos'] as const).map((value) => ({ value, label: DIRECTIONS[value].label }))
const NOTHING_YET =
  'Todavía no trajimos comprobantes de ARCA. Conectá ARCA con tu CUIT y clave fiscal desde Conexiones y los traemos solos.'

const formatPageSummary = ({ total, traidoHasta }: ArcaVoucherPage) =>
  joinWithDots(
    pluralize(total, 'comprobante', 'comprobantes'),
    traidoHasta && `actualizado hasta el ${formatArcaDate(traidoHasta)}`,
    'Hacé clic en una fila para ver el detalle.',
  )

export function ArcaVoucherList() {
  const [sentido, setSentido] = useState<ArcaDirection>('emitidos')
  const [search, setSearch] = useState('')
  const q = useDeferredValue(search)
  const exporting = useAction()
  const can = useCan()
  const list = usePagedList({
    queryKey: ['invoicing', 'arca', { sentido, q }],
    // Store the parameters with the data. While other rows are loading, the headings must still describe the previous
    // rows.
    fetchPage: async (page, signal) => ({
      ...(await invoicingApi.arcaVouchers({ sentido, q, page }, signal)),
      sentido,
      q,
    }),
    parsePage: ({ filas, total }) => ({ rows: filas, total, pages: Math.ceil(total / ARCA_PAGE_SIZE) }),
    keyOf: arcaVoucherKey,
  })
  const { data, rows } = list
  const refreshError = rows.length > 0 && list.error

  // Use the search text of the displayed data, because the user may already have typed another one.
  const emptyText = data?.q ? 'No encontramos comprobantes con esa búsqueda.' : NOTHING_YET

  return (
    // The non-breaking space keeps the height of the line, so that the search box does not move while the user types.
    <TitledCard title={TITLE} description={data?.total ? formatPageSummary(data) : '\u00a0'}>
      <div className="flex flex-wrap items-center gap-2 border-b px-4.5 pt-1 pb-3 print:hidden">
        <div>
          <ViewTabs label={TITLE} overflow="scroll" items={TABS} value={sentido} onChange={setSentido} />
        </div>
        <SearchBox
          label={DIRECTIONS[sentido].placeholder}
          value={search}
          onChange={setSearch}
          className="@xl:w-72 w-full"
        />
        {rows.length > 0 && can('exportar') && (
          <ActionButton
            aria-disabled={exporting.busy}
            onClick={() => exporting.run(async () => exportArcaCsv(await list.fetchAll(), sentido))}
            className="ml-auto"
          >
            <DownloadIcon />
            {exporting.busy ? 'Exportando…' : 'Exportar CSV'}
          </ActionButton>
        )}
      </div>
      <ActionLine {...exporting} className="m-3" />
      <ActionLine error={refreshError && errorMessage(refreshError)} className="m-3" />
      <ScreenState
        query={refreshError ? { ...list, error: null } : list}
        loading={<EmptyState>{LOADING}</EmptyState>}
        empty={list.isPlaceholderData ? LOADING : emptyText}
      >
        {({ sentido: displayedDirection }) => (
          <>
            <Refreshing active={list.isPlaceholderData}>
              <ArcaTable vouchers={rows} counterpartyLabel={DIRECTIONS[displayedDirection].counterpartyLabel} />
            </Refreshing>
            <InfiniteScrollFooter {...list.footer} noun="comprobantes" />
          </>
        )}
      </ScreenState>
    </TitledCard>
  )
}
