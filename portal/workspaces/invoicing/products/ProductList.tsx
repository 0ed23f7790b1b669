import { memo, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { InvoicingProduct } from '#core/api/invoicing/setupRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { formatAmount, formatCount } from '../invoice/amounts.ts'
import { PickList } from '../parts/PickList.tsx'
import { CATALOGUE_FILTERS, type CatalogueFilter, filterProducts, KIND_LABELS, productVatLabel } from './catalogue.ts'

const ProductRow = memo(({ product }: { product: InvoicingProduct }) => (
  <span className="flex items-center justify-between gap-4">
    <span className="min-w-0">
      <span className="flex flex-wrap items-center gap-x-2">
        <span className="font-semibold">{product.name}</span>
        <Pill>{KIND_LABELS[product.kind] ?? KIND_LABELS.product}</Pill>
        {product.active === false && <Pill tone="warn">Desactivado</Pill>}
      </span>
      <span className="text-muted text-note">{joinWithDots(product.sku, product.unit, productVatLabel(product))}</span>
    </span>
    <span className="figures shrink-0 whitespace-nowrap">{formatAmount(product.unitPriceCents, product.currency)}</span>
  </span>
))

type Props = { products: InvoicingProduct[]; chosenId?: string; onChoose: (product: InvoicingProduct) => void }

/** Memoized, so that a catalogue with thousands of products is not re-rendered on every key typed into the form. */
export const ProductList = memo(({ products, ...choice }: Props) => {
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<CatalogueFilter>('all')
  const foundProducts = filterProducts(products, filter, search)
  return (
    <TitledCard title={`Productos y servicios (${formatCount(foundProducts.length)})`}>
      <div className="flex flex-wrap items-center gap-2 px-4.5 pb-3 print:hidden">
        <SearchBox
          label="Buscar productos o servicios"
          placeholder="Buscar por nombre o código…"
          value={search}
          onChange={setSearch}
          className="w-auto grow basis-56"
        />
        <FilterChips label="Filtrar catálogo" chips={[...CATALOGUE_FILTERS]} value={filter} onChange={setFilter} />
      </div>
      {foundProducts.length ? (
        <PickList
          label="Catálogo"
          rows={foundProducts}
          {...choice}
          className="@4xl:max-h-[max(24rem,100dvh-30rem)] max-h-80 overflow-y-auto print:max-h-none"
        >
          {(product) => <ProductRow product={product} />}
        </PickList>
      ) : (
        <EmptyState>
          {search || filter !== 'all'
            ? 'No encontramos productos para esos filtros.'
            : 'Todavía no cargaste productos ni servicios.'}
        </EmptyState>
      )}
    </TitledCard>
  )
})
