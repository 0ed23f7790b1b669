/*
 * Builds sample rows when the module loads and shows them as widget cards in four exported groups.
 * The groups share the rows and channel constants, so each design only has to combine marks,
 * channels and a palette. VisualizationView.test.tsx renders Marks and Palettes and counts their
 * charts, so adding or removing a card there changes the number that the test expects.
 */
import type { DesignChannel, VisualizationDesign, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { WidgetCard } from '../WidgetCard.tsx'
import { STORES, sampleDays, samplePoints, sampleValues, sampleWidget } from '../widgets.fixture.ts'

/**
 * The thirteenth day has null sales, which leaves a gap in ventas, while costos has a number on
 * every day.
 */
const DAYS = sampleDays(30).map((fecha, index) => ({
  fecha,
  ventas: index === 12 ? null : (sampleValues(30, 2_400_000)[index] ?? 0),
  costos: sampleValues(30, 1_500_000, 2)[index] ?? 0,
}))
/**
 * The range narrows from store to store: 0.12 to 0.38 for the first, 0.14 to 0.355 for the second.
 * The target of 0.25 stays inside up to a sixth store (0.22 to 0.255). A seventh range would end
 * at 0.23, below it.
 */
const BY_STORE = STORES.map((sucursal, index) => ({
  sucursal,
  desde: 0.12 + index / 50,
  hasta: 0.38 - index / 40,
  meta: 0.25,
}))
/**
 * One row per store and hour, so that the same rows can give a line per store or a heat map cell
 * per pair.
 */
const HOURS = STORES.flatMap((sucursal, phase) =>
  sampleValues(10, 90, phase).map((tickets, index) => ({ sucursal, hora: `${10 + index} h`, tickets })),
)

const x: DesignChannel = { field: 'fecha', type: 'temporal', title: 'Día' }
const store: DesignChannel = { field: 'sucursal', type: 'nominal', title: 'Sucursal' }
const hour: DesignChannel = { field: 'hora', type: 'ordinal', title: 'Hora' }
const tickets: DesignChannel = { field: 'tickets', type: 'quantitative', title: 'Tickets' }
const pesosChannel = (field: string): DesignChannel => ({
  field,
  type: 'quantitative',
  title: 'Pesos',
  format: 'money',
})
const marginChannel = (field: string): DesignChannel => ({
  field,
  type: 'quantitative',
  title: 'Margen',
  format: 'percent',
})

/**
 * The design is spread after the height, so a design with its own height overrides the 200. The
 * title is also the React key, so titles must differ within a mapped list.
 */
const card = (title: string, filas: VisualizationRow[], design: VisualizationDesign) => (
  <WidgetCard
    key={title}
    w={sampleWidget(
      'visualizacion',
      title,
      { visualizacion: { filas } },
      { visualizacion: { height: 200, ...design } },
    )}
    preview
    interactiveSnapshot
  />
)
const GRID = 'grid grid-cols-1 gap-4 @3xl:grid-cols-2'

/**
 * Both cards get the same sales, including the missing day, so any difference between them comes
 * from how they are drawn.
 */
export const BesideAFixedChart = () => (
  <div className={GRID}>
    {card('Diseñado', DAYS, { layers: [{ mark: 'line', encoding: { x, y: pesosChannel('ventas') } }] })}
    <WidgetCard
      w={sampleWidget(
        'linea',
        'Fijo',
        {
          puntos: samplePoints(
            sampleDays(30),
            DAYS.map(({ ventas }) => ventas),
          ),
        },
        { agrupar: 'dia' },
      )}
      preview
      interactiveSnapshot
    />
  </div>
)

/**
 * In the card of ranges, the point and the text both sit at hasta, the upper end of the rule.
 */
export const Marks = () => (
  <div className={GRID}>
    {card('Área y escalones', DAYS, {
      layers: [
        { mark: 'area', encoding: { x, y: pesosChannel('ventas') } },
        { mark: 'line', interpolate: 'step-after', encoding: { x, y: pesosChannel('costos') } },
      ],
    })}
    {card('Trazo de grosor variable', DAYS, {
      layers: [
        {
          mark: 'trail',
          encoding: { x, y: pesosChannel('ventas'), size: { ...pesosChannel('costos'), title: 'Costos' } },
        },
      ],
    })}
    {card('Rangos, metas y textos', BY_STORE, {
      layers: [
        {
          mark: 'rule',
          title: 'Rango',
          strokeWidth: 3,
          encoding: { y: store, x: marginChannel('desde'), x2: marginChannel('hasta') },
        },
        { mark: 'tick', title: 'Meta', encoding: { y: store, x: marginChannel('meta') } },
        { mark: 'point', title: 'Rango', encoding: { y: store, x: marginChannel('hasta') } },
        { mark: 'text', encoding: { y: store, x: marginChannel('hasta'), text: marginChannel('hasta') } },
      ],
    })}
    {card('Mapa de calor', HOURS, {
      layers: [{ mark: 'rect', encoding: { x: hour, y: store, color: tickets } }],
      palette: 'warm',
    })}
  </div>
)

/**
 * Rows and layers are the same in each card, so only the palette differs.
 */
export const Palettes = () => (
  <div className={GRID}>
    {(['brand', 'teal', 'warm'] as const).map((palette) =>
      card(palette, HOURS, { layers: [{ mark: 'line', encoding: { x: hour, y: tickets, color: store } }], palette }),
    )}
  </div>
)

/**
 * No row of DAYS has the field ganancia. The second design is valid but has no rows, which
 * VisualizationView answers with its empty state.
 */
export const FailingAndEmpty = () => (
  <div className={GRID}>
    {card('Falta una columna', DAYS, { layers: [{ mark: 'bar', encoding: { x, y: pesosChannel('ganancia') } }] })}
    {card('Sin filas', [], { layers: [{ mark: 'bar', encoding: { x, y: pesosChannel('ventas') } }] })}
  </div>
)
