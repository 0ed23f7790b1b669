import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { CONTRACT_FREQUENCIES } from '../bulk/labels.ts'
import { CardPager, RecordList, RecordListItem } from '../bulk/RecordList.tsx'
import { formatAmount } from '../invoice/amounts.ts'
import { ContractStatePill } from './ContractStatePill.tsx'

export const CONTRACT_POLL_MS = 15_000

export const useContracts = (query: { q: string; page: number; customer?: string }) =>
  useQuery({
    queryKey: ['invoicing', 'contracts', query],
    queryFn: ({ signal }) => invoicingApi.contracts(query, signal),
    placeholderData: keepPreviousData,
    refetchInterval: CONTRACT_POLL_MS,
  })

type Props = {
  contracts: ReturnType<typeof useContracts>
  chosenId?: string
  page: number
  onChoose: (id: string) => void
  onPage: (page: number) => void
}

export function ContractList({ contracts, chosenId, page, onChoose, onPage }: Props) {
  const { items, pages = 1 } = contracts.data ?? {}
  return (
    <TitledCard title={<>Abonos {items && <Pill className="ml-1">{items.length}</Pill>}</>}>
      <ScreenState
        query={{ ...contracts, rows: items }}
        keepsData
        loading={<EmptyState>Cargando abonos…</EmptyState>}
        empty="Todavía no hay abonos para esta búsqueda. Crealos a partir de una factura revisada."
      >
        {(found) => (
          <Refreshing active={contracts.isPlaceholderData}>
            <RecordList>
              {found.items.map(({ id, name, state, customer, reference, totalCents, currency, frequency }) => (
                <RecordListItem
                  key={id}
                  chosen={id === chosenId}
                  onClick={() => onChoose(id)}
                  end={<ContractStatePill state={state} />}
                  secondLine={
                    <>
                      <span>{joinWithDots(customer, reference)}</span>
                      <span>
                        <span className="figures font-semibold text-ink">{formatAmount(totalCents, currency)}</span> ·{' '}
                        {CONTRACT_FREQUENCIES[frequency]}
                      </span>
                    </>
                  }
                >
                  {name}
                </RecordListItem>
              ))}
            </RecordList>
          </Refreshing>
        )}
      </ScreenState>
      {(pages > 1 || page > 1) && <CardPager page={page} pages={pages} onPage={onPage} />}
    </TitledCard>
  )
}
