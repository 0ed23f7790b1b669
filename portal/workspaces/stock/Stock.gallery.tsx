import { LONG_NAME } from '#kit/samples.fixture.ts'
import { CatalogueTable } from './catalogue/CatalogueTable.tsx'
import { MovementsTable } from './movements/MovementsTable.tsx'
import { StockTiles } from './StockTiles.tsx'
import { EXIT, MACHINE, SHIRT, SUMMARY } from './stock.fixture.ts'

const doNothing = () => {}

export const TilesOfStock = () => (
  <div className="grid grid-cols-2 gap-4 lg:grid-cols-4">
    {[SUMMARY, { ...SUMMARY, bajoMinimo: 0 }, undefined].map((summary, index) => (
      <StockTiles
        key={index}
        summary={summary}
        onlyLowStock={index === 0}
        onWarehouses={doNothing}
        onLowStock={doNothing}
      />
    ))}
  </div>
)

export const CatalogueOfProducts = () => (
  <div className="@container">
    <CatalogueTable
      products={[SHIRT, MACHINE, { ...MACHINE, id: 'p3', nombre: LONG_NAME, porDeposito: [] }]}
      onOpen={doNothing}
    />
  </div>
)

export const MovementsOfStock = () => (
  <MovementsTable
    movements={[EXIT, { ...EXIT, id: 'm2', tipo: 'transferencia_entrada', cantidad: 2.5, referencia: LONG_NAME }]}
    onOpen={doNothing}
  />
)
