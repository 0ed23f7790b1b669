import type { DesignChannel, DesignLayer, VisualizationDesign } from '#core/api/visualizationRecords.ts'
import { CARD_SALES, widgetDraft } from '../../board/drafts.ts'
import { STORES_PAGE } from './storesPage.ts'

export const QUARTER = { ...CARD_SALES, periodo: '90d' }

const DAY: DesignChannel = { field: 'fecha', type: 'temporal', title: 'Día' }
const createMoneyChannel = (field: string, title: string): DesignChannel => ({
  field,
  type: 'quantitative',
  title,
  format: 'money',
})

const EACH_DAY: DesignLayer = {
  mark: 'bar',
  title: 'Ventas del día',
  encoding: { x: DAY, y: createMoneyChannel('importe', 'Pesos') },
}
const AVERAGE: DesignLayer = {
  mark: 'line',
  title: 'Promedio de 7 días',
  strokeWidth: 2.5,
  encoding: { x: DAY, y: createMoneyChannel('promedio', 'Pesos') },
}

const createChart = (title: string, source: object, visualizacion: VisualizationDesign) =>
  widgetDraft(12, 'visualizacion', title, { ...QUARTER, ...source, visualizacion })

const createDailyChart = (design: VisualizationDesign) =>
  createChart('Ventas por día', { agrupar: 'dia' }, { height: 240, ...design })

export const DAILY_DRAFT = createDailyChart({ layers: [EACH_DAY] })
export const DAILY = createDailyChart({ layers: [{ ...EACH_DAY, opacity: 0.3 }, AVERAGE] })

const STORE_AVERAGE = { x: DAY, y: createMoneyChannel('promedio', 'Promedio de 7 días') }
export const BY_STORE = createChart(
  'Cada sucursal, en la misma escala',
  { agrupar: 'dia', dividir: 'comercio' },
  {
    layers: [
      { mark: 'area', title: 'Ventas', encoding: STORE_AVERAGE },
      { mark: 'line', title: 'Ventas', encoding: STORE_AVERAGE },
    ],
    facet: { field: 'grupo' },
    height: 200,
  },
)

export const TICKETS = createChart(
  'Operaciones y ticket promedio por tarjeta',
  { agrupar: 'tarjeta' },
  {
    layers: [
      {
        mark: 'point',
        encoding: {
          x: { field: 'operaciones', type: 'quantitative', title: 'Operaciones', format: 'number' },
          y: createMoneyChannel('ticket_promedio', 'Ticket promedio'),
          color: { field: 'nombre', type: 'nominal', title: 'Tarjeta' },
          size: createMoneyChannel('importe', 'Vendido'),
        },
        opacity: 0.85,
      },
    ],
    height: 260,
  },
)

export const STORES = widgetDraft(12, 'vista', 'Sucursales para seguir', {
  ...QUARTER,
  agrupar: 'comercio',
  html: STORES_PAGE,
  alto: 320,
})
