import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { type ChoiceFieldProps, type Choices, RecordChoice } from '../forms/RecordChoice.tsx'
import { allProductsQuery, warehousesQuery } from './queries.ts'

const NO_PRODUCTS = (
  <>
    Todavía no hay productos.{' '}
    <Link to="/stock" className="font-semibold underline">
      Cargar el primero en Stock
    </Link>
  </>
)

/** A select for all products, which also accepts barcode scans. */
export function ProductField({ emptyLabel = 'Elegí un producto…', ...props }: ChoiceFieldProps) {
  const query = useQuery(allProductsQuery)
  const { data } = query
  const choices = useMemo(
    (): Choices | undefined => data?.map(({ id, sku, nombre, barcode }) => [id, `${sku} — ${nombre}`, barcode]),
    [data],
  )
  return (
    <RecordChoice
      {...props}
      emptyLabel={emptyLabel}
      query={query}
      choices={choices}
      failure="No pudimos cargar los productos."
      none={props.required && NO_PRODUCTS}
    />
  )
}

/** A select for the active warehouses. If the user chooses none, the server uses the main warehouse. */
export function WarehouseField({ emptyLabel = 'Depósito principal', ...props }: ChoiceFieldProps) {
  const query = useQuery(warehousesQuery)
  const choices: Choices | undefined = query.data?.filter(({ activo }) => activo).map(({ id, nombre }) => [id, nombre])
  return (
    <RecordChoice
      {...props}
      emptyLabel={emptyLabel}
      query={query}
      choices={choices}
      failure="No pudimos cargar los depósitos."
    />
  )
}
