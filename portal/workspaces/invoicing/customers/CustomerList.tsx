import type { UseQueryResult } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import type { ListPage } from '#core/api/invoicing/listRecords.ts'
import type { Customer } from '#core/api/invoicing/setupRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Pager } from '#kit/lists/Pager.tsx'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { customerDocumentText } from '../../shared/CustomerPicker.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { vatConditionName } from '../invoice/customers.ts'
import { PickList } from '../parts/PickList.tsx'
import { InitialsSquare } from './InitialsSquare.tsx'

const CustomerRow = ({ customer }: { customer: Customer }) => (
  <span className="flex items-center gap-3">
    <InitialsSquare name={customer.name} className="size-9 font-semibold text-note" />
    <span className="grid min-w-0 grid-cols-1">
      <span className="font-semibold">
        {customer.name} {!customer.active && <Pill>Inactivo</Pill>}
      </span>
      <span className="text-caption text-muted">
        {joinWithDots(customerDocumentText(customer), vatConditionName(customer.vatCondition))}
      </span>
      <span className="truncate text-caption text-muted">{customer.email || customer.phone}</span>
    </span>
  </span>
)

type Props = {
  customers: UseQueryResult<ListPage<Customer>>
  chosenId?: string
  page: number
  onChoose: (id: string) => void
  onPage: (page: number) => void
}

export function CustomerList({ customers, chosenId, page, onChoose, onPage }: Props) {
  const { data, error, isPlaceholderData } = customers
  const pages = data?.pages ?? 1
  return (
    <TitledCard
      title={
        <>
          Tu cartera{' '}
          {data && !error && <span className="figures ml-1 font-medium text-muted">{formatNumber(data.total)}</span>}
        </>
      }
    >
      <Refreshing active={isPlaceholderData}>
        <ScreenState
          query={customers}
          loading={<TableSkeleton label="Cargando clientes…" cols={2} className="border-0" />}
          empty={isPlaceholderData ? 'Cargando clientes…' : 'No encontramos clientes para esta búsqueda.'}
          isEmpty={({ total }) => !total}
        >
          {({ items }) => (
            <PickList
              key={items[0]?.id}
              label="Tu cartera"
              rows={items}
              chosenId={chosenId}
              onChoose={({ id }) => onChoose(id)}
              className="overflow-y-auto lg:max-h-[max(26rem,100dvh-24rem)] print:max-h-none"
            >
              {(customer) => <CustomerRow customer={customer} />}
            </PickList>
          )}
        </ScreenState>
      </Refreshing>
      {data && pages > 1 && (
        <Pager
          page={page}
          pages={pages}
          onPage={onPage}
          labels={{
            previous: 'Página anterior de clientes',
            next: 'Página siguiente de clientes',
            position: `Página ${page} de ${pages}`,
          }}
          className="justify-between gap-1 border-t px-3 py-2.5"
        />
      )}
    </TitledCard>
  )
}
