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
import { EarlyBarcodes } from '#kit/loading/LoadingPage.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { useDebouncedSearch } from '../../shared/analytics/data/useControls.ts'
import { NO_PRODUCTS } from '../../shared/inventory/InventoryFields.tsx'
import { catalogueQuery } from '../../shared/inventory/queries.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useStrayCodes } from '../useStrayCodes.ts'
import { ProductGrid } from './ProductGrid.tsx'
import { shelfOf } from './shelf.ts'
import { useRefusals } from './useRefusals.ts'
import { useScannerBurst } from './useScannerBurst.ts'

type ChipsProps = { categories: string[]; value: string; onChange: (category: string) => void }

/** Not drawn again for each of a scanner's keys. */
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
  box: RefObject<HTMLInputElement | null>
  currency: string
  lastSale?: string
  /** A notice takes room above, which in one column the products give: the ticket stays where it is. */
  noticed: boolean
  onAdd: (product: StockProduct) => void
  onDone: () => void
}

export const SearchCard = memo(function SearchCard({ box, currency, lastSale, noticed, onAdd, onDone }: Props) {
  const catalogue = useQuery(catalogueQuery)
  const shelf = useMemo(() => shelfOf(catalogue.data ?? []), [catalogue.data])
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState('')
  const { refusals, refuse, accept } = useRefusals(lastSale)
  const early = use(EarlyBarcodes)
  const [waiting, setWaiting] = useState<string[]>([])
  // Longer than the gap between a scanner's keys: the grid is not drawn for half a code.
  const settled = useDebouncedSearch(search, 80)
  useScannerBurst(box)

  const add = useCallback(
    (product: StockProduct, scanned?: string) => {
      const fits = product.moneda === currency
      if (fits) {
        onAdd(product)
        accept(scanned)
      } else {
        refuse(
          scanned ?? product.sku,
          `${product.nombre} tiene precio en ${product.moneda} y este turno cobra en ${currency}. Facturalo desde Facturación.`,
        )
      }
      return fits
    },
    [currency, onAdd, refuse, accept],
  )
  const pick = useCallback(
    (product: StockProduct) => {
      add(product)
      onDone()
    },
    [add, onDone],
  )

  /** Answers whether it is on the ticket now. */
  function look(text: string) {
    const [product, another] = shelf.meant(text, category)
    if (!product) refuse(text, `No se sumó «${text}». Revisá el código o buscá por nombre.`)
    else if (another) refuse(text, 'Hay varios productos con ese texto. Elegí uno.')
    else return add(product, shelf.hasCode(text) ? text : undefined)
    return false
  }

  function take(text: string) {
    if (!catalogue.data) setWaiting((codes) => [...codes, text])
    // What stays in the box is selected, so that the next scan replaces it.
    else if (!look(text)) return box.current?.select()
    onDone()
    setSearch('')
  }

  useEffect(() => {
    const codes = early.codes.splice(0)
    setWaiting((others) => [...others, ...codes])
  }, [early])

  const isReady = Boolean(catalogue.data) && waiting.length > 0
  // The box is left alone: the next code may be half in it.
  const addWaiting = useEffectEvent(() => {
    for (const text of waiting) look(text)
    setWaiting([])
  })
  useEffect(() => {
    if (isReady) addWaiting()
  }, [isReady])

  function enter(event: FormEvent) {
    event.preventDefault()
    if (search.trim()) take(search.trim())
  }

  useStrayCodes((code) => {
    box.current?.focus({ preventScroll: true })
    take(code)
  }, shelf.hasCode)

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
        <form onSubmit={enter}>
          <SearchBox
            ref={box}
            label="Buscar o escanear producto"
            placeholder="Código de barras, SKU o nombre…"
            clearLabel="Limpiar búsqueda"
            value={search}
            onChange={setSearch}
            className="h-11 rounded-control text-reading"
          />
        </form>
        {waiting.length > 0 && (
          <Warning role="status">Se suman cuando cargue el catálogo: {waiting.join(', ')}.</Warning>
        )}
        {refusals.length > 0 && (
          <div role="alert" className="wrap-anywhere rounded-control bg-bad-soft px-3 py-2 text-bad text-compact">
            {refusals.map(({ text, reason }) => (
              <p key={text}>{reason}</p>
            ))}
          </div>
        )}
        <CategoryChips categories={shelf.categories} value={category} onChange={setCategory} />
        {/* The products scroll by themselves, so that reaching one never takes the total out of sight. Once something is
            sold they leave room for the last sale, above the docked assistant. */}
        <div
          className={classNames(
            noticed ? 'h-33' : 'h-48',
            lastSale
              ? '@4xl:h-[clamp(12rem,100dvh-40rem,42rem)] @xl:h-[clamp(12rem,100dvh-42rem,36rem)]'
              : '@4xl:h-[clamp(12rem,100dvh-30rem,52rem)] @xl:h-[clamp(12rem,100dvh-32rem,46rem)]',
            'overflow-y-auto',
          )}
        >
          <ScreenState query={catalogue} empty={NO_PRODUCTS}>
            {() => <ProductGrid shelf={shelf} search={settled} category={category} onAdd={pick} />}
          </ScreenState>
        </div>
      </div>
    </TitledCard>
  )
})
