import { useQuery } from '@tanstack/react-query'
import { type FormEvent, memo, type RefObject, useCallback, useMemo, useState } from 'react'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { useSettledSearch } from '../../shared/analytics/data/useControls.ts'
import { catalogueQuery } from '../../shared/inventory/queries.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useStrayCodes } from '../useStrayCodes.ts'
import { ProductGrid } from './ProductGrid.tsx'
import { shelfOf } from './shelf.ts'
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
  onAdd: (product: StockProduct) => void
  onDone: () => void
}

export const SearchCard = memo(function SearchCard({ box, currency, onAdd, onDone }: Props) {
  const catalogue = useQuery(catalogueQuery)
  const shelf = useMemo(() => shelfOf(catalogue.data ?? []), [catalogue.data])
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState('')
  const [problem, setProblem] = useState('')
  // Longer than the gap between a scanner's keys: the grid is not drawn for half a code.
  const settled = useSettledSearch(search, 80)
  useScannerBurst(box)

  const add = useCallback(
    (product: StockProduct) => {
      const fits = product.moneda === currency
      if (fits) onAdd(product)
      setProblem(
        fits
          ? ''
          : `${product.nombre} tiene precio en ${product.moneda} y este turno cobra en ${currency}. Facturalo desde Facturación.`,
      )
      // What stays in the box is selected, so that the next scan replaces it.
      onDone()
      return fits
    },
    [currency, onAdd, onDone],
  )

  function look(text: string) {
    const [product, another] = shelf.meant(text, category)
    if (!catalogue.data) setProblem('El catálogo todavía no cargó. Escaneá de nuevo cuando veas los productos.')
    else if (!product) setProblem(`No se sumó «${text}». Revisá el código o buscá por nombre.`)
    else if (another) setProblem('Hay varios productos con ese texto. Elegí uno.')
    else if (add(product)) return setSearch('')
    box.current?.select()
  }

  function enter(event: FormEvent) {
    event.preventDefault()
    if (search.trim()) look(search.trim())
  }

  useStrayCodes((code) => {
    box.current?.focus({ preventScroll: true })
    look(code)
  }, shelf.hasCode)

  return (
    <TitledCard
      title="Buscar o escanear producto"
      description="Escaneá el código de barras o buscá por SKU/nombre y apretá Enter para sumar al carrito."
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
        {problem && (
          <p role="alert" className="wrap-anywhere rounded-control bg-bad-soft px-3 py-2 text-bad text-compact">
            {problem}
          </p>
        )}
        <CategoryChips categories={shelf.categories} value={category} onChange={setCategory} />
        {/* The products scroll by themselves, so that reaching one never takes the total out of sight. */}
        <div className="h-[clamp(12rem,100dvh-43rem,36rem)] overflow-y-auto">
          <ScreenState query={catalogue}>
            {() => <ProductGrid shelf={shelf} search={settled} category={category} onAdd={add} />}
          </ScreenState>
        </div>
      </div>
    </TitledCard>
  )
})
