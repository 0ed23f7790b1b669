import { useQuery } from '@tanstack/react-query'
import {
  type FormEvent,
  memo,
  type RefObject,
  use,
  useCallback,
  useEffect,
  useEffectEvent,
  useMemo,
  useState,
} from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { BarcodesBeforeLoad } from '#kit/loading/LoadingPage.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { useDebouncedSearch } from '../../shared/analytics/data/useControls.ts'
import { allProductsQuery } from '../../shared/inventory/queries.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useHandleMisplacedScans } from '../useHandleMisplacedScans.ts'
import { ProductGrid } from './ProductGrid.tsx'
import { createProductIndex } from './productIndex.ts'
import { useBatchedScannerInput } from './useBatchedScannerInput.ts'
import { useRejectedCodes } from './useRejectedCodes.ts'

type ChipsProps = { categories: string[]; value: string; onChange: (category: string) => void }

/** Memoized, because a scanner changes the search text many times in a row. */
const CategoryChips = memo(function CategoryChips({ categories, value, onChange }: ChipsProps) {
  if (categories.length < 2) return null
  return (
    <FilterChips
      label="Categorías"
      chips={['', ...categories].map((category) => ({ value: category, label: category || 'Todas' }))}
      value={value}
      onChange={(chosen) => onChange(chosen === value ? '' : chosen)}
    />
  )
})

type Props = {
  searchInput: RefObject<HTMLInputElement | null>
  currency: string
  lastSaleId?: string
  /**
   * Whether a message is shown above this card. On a narrow page, the product list then shrinks, so that the ticket
   * below does not move.
   */
  hasMessageAbove: boolean
  onAdd: (product: StockProduct) => void
  onDone: () => void
}

export const SearchCard = memo(function SearchCard({
  searchInput,
  currency,
  lastSaleId,
  hasMessageAbove,
  onAdd,
  onDone,
}: Props) {
  // Refetch every five minutes. Each sale also refetches the products, but a till without customers would otherwise
  // keep old prices.
  const catalogue = useQuery({ ...allProductsQuery, refetchInterval: 5 * 60_000 })
  const productIndex = useMemo(() => createProductIndex(catalogue.data ?? []), [catalogue.data])
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState('')
  const { rejectedCodes, reject, clearRejected } = useRejectedCodes(lastSaleId)
  const earlyBarcodes = use(BarcodesBeforeLoad)
  const [waitingCodes, setWaitingCodes] = useState<string[]>([])
  // The delay is longer than the gap between two keys of a scanner, so that the grid does not show results for half a
  // code.
  const debouncedSearch = useDebouncedSearch(search, 80)
  useBatchedScannerInput(searchInput)

  const addProduct = useCallback(
    (product: StockProduct, scanned?: string) => {
      const hasShiftCurrency = product.moneda === currency
      if (hasShiftCurrency) {
        onAdd(product)
        clearRejected(scanned)
      } else {
        reject(
          scanned ?? product.sku,
          `${product.nombre} tiene precio en ${product.moneda} y este turno cobra en ${currency}. Facturalo desde Facturación.`,
        )
      }
      return hasShiftCurrency
    },
    [currency, onAdd, reject, clearRejected],
  )
  const addClickedProduct = useCallback(
    (product: StockProduct) => {
      addProduct(product)
      onDone()
    },
    [addProduct, onDone],
  )

  /** Adds the product with this code or name to the ticket. Returns whether it was added. */
  function addByText(text: string) {
    const [product, another] = productIndex.findForEnter(text, category)
    if (!product) reject(text, `No encontramos «${text}». Revisá el código o buscá el producto por su nombre.`)
    else if (another) reject(text, 'Hay varios productos con ese texto. Elegí uno.')
    else return addProduct(product, productIndex.findByCode(text) && text)
    return false
  }

  function submitText(text: string) {
    if (!catalogue.data) setWaitingCodes((codes) => [...codes, text])
    // Select the rejected text, so that the next scan replaces it.
    else if (!addByText(text)) return searchInput.current?.select()
    onDone()
    setSearch('')
  }

  useEffect(() => {
    const codes = earlyBarcodes.codes.splice(0)
    setWaitingCodes((waiting) => [...waiting, ...codes])
  }, [earlyBarcodes])

  const isReady = Boolean(catalogue.data) && waitingCodes.length > 0
  // Do not clear the search box, since it may already contain half of the next code.
  const addWaiting = useEffectEvent(() => {
    for (const text of waitingCodes) addByText(text)
    setWaitingCodes([])
  })
  useEffect(() => {
    if (isReady) addWaiting()
  }, [isReady])

  function handleSubmit(event: FormEvent) {
    event.preventDefault()
    if (search.trim()) submitText(search.trim())
  }

  useHandleMisplacedScans((code) => {
    searchInput.current?.focus({ preventScroll: true })
    submitText(code)
  }, productIndex.hasCode)

  return (
    <TitledCard
      title="Buscar o escanear producto"
      description={
        <span className="@max-4xl:hidden">
          Escaneá el código de barras o buscá por SKU/nombre y apretá Enter para sumar al carrito.
        </span>
      }
    >
      <div className="flex flex-col gap-2 px-4.5 pt-1 pb-4.5">
        <form onSubmit={handleSubmit}>
          <SearchBox
            ref={searchInput}
            label="Buscar o escanear producto"
            placeholder="Código de barras, SKU o nombre…"
            clearLabel="Limpiar búsqueda"
            value={search}
            onChange={setSearch}
            className="h-11 rounded-control text-reading"
          />
        </form>
        {waitingCodes.length > 0 && (
          <Warning role="status">
            Los agregamos cuando termine de cargar el catálogo: {waitingCodes.join(', ')}.
          </Warning>
        )}
        {rejectedCodes.length > 0 && (
          <div role="alert" className="wrap-anywhere rounded-control bg-bad-soft px-3 py-2 text-bad text-compact">
            {rejectedCodes.map(({ text, reason }) => (
              <p key={text}>{reason}</p>
            ))}
          </div>
        )}
        <CategoryChips categories={productIndex.categories} value={category} onChange={setCategory} />
        {/* The products scroll in their own box, so that the total always stays visible. After a sale, the box is
            smaller, to leave space for the card of the last sale. */}
        <div
          className={classNames(
            hasMessageAbove ? 'h-33' : 'h-48',
            lastSaleId
              ? '@4xl:h-[clamp(12rem,100dvh-40rem,42rem)] low:@xl:h-[max(6.5rem,100dvh-34rem)] @xl:h-[clamp(12rem,100dvh-42rem,36rem)]'
              : '@4xl:h-[clamp(12rem,100dvh-30rem,52rem)] @xl:h-[clamp(12rem,100dvh-32rem,46rem)]',
            'overflow-y-auto',
          )}
        >
          <ScreenState keepsData query={catalogue}>
            {() => (
              <ProductGrid
                productIndex={productIndex}
                search={debouncedSearch}
                category={category}
                onAdd={addClickedProduct}
              />
            )}
          </ScreenState>
        </div>
      </div>
    </TitledCard>
  )
})
