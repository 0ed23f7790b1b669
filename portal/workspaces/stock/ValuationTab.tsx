import { useQuery } from '@tanstack/react-query'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { centsToMoney } from '../shared/figures.ts'
import type { StockValuation } from '../shared/inventory/records.ts'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import { summaryQuery } from './queries.ts'

function ValuationCard({ entry }: { entry: StockValuation }) {
  const { moneda, productosSinCosto, productosSinPrecio } = entry
  return (
    <TitledCard
      title={`Stock valorizado · ${moneda}`}
      description="Solo suma productos con costo o precio cargado; los faltantes se informan aparte."
    >
      <dl className="flex flex-wrap gap-x-6 gap-y-3 px-4.5 pt-2 pb-4 *:flex-1">
        <div>
          <dt className="text-compact text-muted">A costo ({entry.productosConCosto} prod.)</dt>
          <dd className="figures text-figure">{centsToMoney(entry.costoCentavos, moneda)}</dd>
        </div>
        <div>
          <dt className="text-compact text-muted">A venta ({entry.productosConPrecio} prod.)</dt>
          <dd className="figures text-figure text-ok">{centsToMoney(entry.ventaCentavos, moneda)}</dd>
        </div>
      </dl>
      {(productosSinCosto > 0 || productosSinPrecio > 0) && (
        <p className="mx-4.5 border-t py-3 text-muted text-note">
          Sin costo cargado: {productosSinCosto} · Sin precio cargado: {productosSinPrecio}
        </p>
      )}
    </TitledCard>
  )
}

export function ValuationTab() {
  return (
    <ScreenState
      keepsData
      query={useQuery(summaryQuery)}
      isEmpty={({ valorizacion }) => !valorizacion.length}
      empty="Cargá productos y movimientos para ver la valorización."
      className={STANDALONE_CARD}
    >
      {({ valorizacion }) => (
        <div className="grid gap-4 @3xl:grid-cols-2">
          {valorizacion.map((entry) => (
            <ValuationCard key={entry.moneda} entry={entry} />
          ))}
        </div>
      )}
    </ScreenState>
  )
}
