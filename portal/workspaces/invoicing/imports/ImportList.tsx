/*
 * Shows one page of import batches as a selectable list in a card, and polls so that states and
 * voucher counts keep up with the server. The page number is kept here, but the selection belongs
 * to the parent, which passes `chosenId` and learns of clicks through `onChoose`.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Card } from '#core/ui/Card.tsx'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { BATCH_POLL_MS, formatVoucherCount } from '../bulk/labels.ts'
import { CardPager, RecordList, RecordListItem } from '../bulk/RecordList.tsx'
import { IMPORT_STATE_LABELS } from './ImportStatePill.tsx'

export function ImportList({ chosenId, onChoose }: { chosenId?: string; onChoose: (id: string) => void }) {
  const [page, setPage] = useState(1)
  // The page is part of the key, so each page is cached separately. While a new page loads,
  // `keepPreviousData` leaves the old rows in `data` and sets `isPlaceholderData`, which drives
  // `Refreshing` below. Without it, the list would fall back to the loading text whenever the user
  // opens a page that is not cached.
  const batches = useQuery({
    queryKey: ['invoicing', 'imports', page],
    queryFn: () => invoicingApi.imports(page),
    placeholderData: keepPreviousData,
    refetchInterval: BATCH_POLL_MS,
  })
  return (
    <Card className="overflow-clip [&_ul]:border-t-0">
      <ScreenState
        query={{ ...batches, rows: batches.data?.items }}
        keepsData
        loading={<EmptyState>Cargando importaciones…</EmptyState>}
        empty="Los lotes que prepares desde un archivo aparecerán acá."
      >
        {({ items }) => (
          <Refreshing active={batches.isPlaceholderData}>
            <RecordList>
              {items.map(({ id, name, issuer, state, total }) => (
                <RecordListItem
                  key={id}
                  chosen={id === chosenId}
                  onClick={() => onChoose(id)}
                  secondLine={
                    <>
                      <span>{issuer}</span>
                      <span>{joinWithDots(IMPORT_STATE_LABELS[state], formatVoucherCount(total))}</span>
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
      <CardPager page={page} pages={batches.data?.pages} onPage={setPage} />
    </Card>
  )
}
