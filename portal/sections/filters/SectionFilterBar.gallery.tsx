import { useState } from 'react'
import type { SectionFacets, SectionFilters } from '#core/api/boardRecords.ts'
import { getAvailableFilters } from '#kit/sections/sectionFilters.ts'
import { SectionFilterBar } from './SectionFilterBar.tsx'

const PLATFORMS = ['Payway', 'Mercado Pago', 'GetNet', 'Naranja X', 'Fiserv', 'Cabal', 'Rappi', 'PedidosYa', 'Ualá']
const VIEW = {
  filtros: ['periodo', 'plataforma', 'comercio', 'tarjeta'],
  widgets: [{ tipo: 'kpi' }, { tipo: 'dona' }],
}

const sampleFacets = (platforms: number): SectionFacets => ({
  plataformas: PLATFORMS.slice(0, platforms).map((nombre) => ({ valor: nombre, nombre })),
  comercios: ['Quilmes', 'Lanús'].map((nombre) => ({ valor: nombre, nombre, registros: 1840 })),
  campos: [
    { campo: 'tarjeta', nombre: 'Tarjeta', valores: ['Visa', 'Cabal'].map((valor) => ({ valor, registros: 96 })) },
  ],
  datos_desde: '2023-01-10',
  datos_hasta: '2023-06-30',
  con_presentacion: true,
})

function Bar({ facets, start = {} }: { facets?: SectionFacets; start?: SectionFilters }) {
  const [values, setValues] = useState(start)
  const [chartsHidden, setChartsHidden] = useState(false)
  return (
    <div className="@container bg-page px-3 md:px-6">
      <SectionFilterBar
        values={values}
        setValues={setValues}
        facets={facets}
        chartsHidden={chartsHidden}
        offered={getAvailableFilters(VIEW, facets)}
        toggleCharts={() => setChartsHidden(!chartsHidden)}
      />
    </div>
  )
}

export const NinePlatformsAndCustomField = () => <Bar facets={sampleFacets(9)} />
export const PeriodWithoutData = () => <Bar facets={sampleFacets(8)} start={{ periodo: '7d', plataforma: 'GetNet' }} />
export const RangeWithAllData = () => (
  <Bar facets={sampleFacets(1)} start={{ periodo: 'rango', desde: '2023-01-01', hasta: '2023-12-31' }} />
)
export const WithoutFacets = () => <Bar />
