import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { LONG_NAME } from '#kit/samples.fixture.ts'
import { WidgetCard } from './WidgetCard.tsx'
import {
  STORES,
  sampleDays,
  sampleMonths,
  samplePoints,
  sampleTable,
  sampleValues,
  TAX_LINES,
  sampleWidget as widget,
} from './widgets.fixture.ts'

const Cards = ({ of, narrow }: { of: WidgetRecord[]; narrow?: boolean }) => (
  <div className={`grid gap-4 ${narrow ? '@xl:grid-cols-2 @4xl:grid-cols-4' : '@3xl:grid-cols-2'} grid-cols-1`}>
    {of.map((record) => (
      <WidgetCard key={record.titulo} w={{ ...record, id: record.titulo }} preview interactiveSnapshot />
    ))}
  </div>
)

const SALES = { entidad: 'ventas', metrica: 'bruto', periodo: 'mes_actual' }
const BY_MONTH = { ...SALES, agrupar: 'mes', periodo: 'anio_actual' }
const tendencia = sampleValues(12, 100).map((valor) => ({ valor }))
const byStore = samplePoints(STORES, [16_914_289, 12_371_594.2, 9_810_287.6, 6_137_470.6, 3_092_898.6])
const series = (names: string[], size: number) =>
  names.map((nombre, index) => ({ nombre, valores: sampleValues(12, size / (index + 1), index) }))

export const Figures = () => (
  <Cards
    narrow
    of={[
      widget('kpi', 'Ventas del mes', { valor: 48_326_540, variacion: 0.12, cantidad: 1204, tendencia }, SALES),
      widget(
        'kpi',
        'Vencido',
        { valor: 18_642_300_000_000, variacion: 0.061, tono: 'alerta', sin_dato: 2, tendencia },
        { entidad: 'facturas' },
      ),
      widget(
        'kpi',
        'En dólares',
        {
          valor: -3480,
          variacion: 0,
          detalles: [{ titulo: 'Mostrador', valor: 1480 }],
          contra: { titulo: 'Meta', valor: 5000, avance: 0.78 },
        },
        { moneda: 'USD' },
      ),
      {
        ...widget(
          'kpi',
          LONG_NAME,
          { valor: null },
          { variante: 'compacto', metrica: 'cantidad', ayuda: 'Sin las anuladas.' },
        ),
        personal: true,
      },
    ]}
  />
)

export const Series = () => (
  <Cards
    of={[
      widget(
        'area',
        'Contra el año pasado',
        {
          puntos: samplePoints(sampleMonths(12), sampleValues(12, 55e6)),
          comparacion: { valores: sampleValues(12, 41e6, 1) },
        },
        { ...BY_MONTH, visual: { marcas: [{ clave: '2026-06', texto: 'Hot Sale' }] } },
      ),
      widget(
        'apilado',
        'Importes negativos',
        { claves: sampleMonths(12), series: series(['Comisiones (arancel)', 'IVA', 'Ingresos Brutos'], -900_000) },
        { origen: 'impuestos', alcance: 'todo' },
      ),
      widget('linea', '400 días', { puntos: samplePoints(sampleDays(400), sampleValues(400, 1.6e6)) }, SALES),
      widget(
        'linea',
        'Con huecos, en dólares',
        { puntos: samplePoints(sampleMonths(8), [420, 510, null, 380, null, -120, 260, 610]) },
        { moneda: 'USD' },
      ),
      widget('columnas', '400 columnas', { puntos: samplePoints(sampleDays(400), sampleValues(400, 1.6e6)) }, SALES),
      widget('apilado', '90 días apilados', {
        claves: sampleDays(90),
        series: STORES.slice(0, 3).map((nombre, index) => ({ nombre, valores: sampleValues(90, 9e5, index) })),
      }),
      widget('columnas', 'Un solo mes', { puntos: samplePoints(sampleMonths(1), [55e6]) }, BY_MONTH),
      widget(
        'columnas',
        '13 meses',
        { puntos: samplePoints(sampleMonths(13), sampleValues(13, 1200)) },
        { ...BY_MONTH, metrica: 'cantidad' },
      ),
    ]}
  />
)

const customers = Array.from({ length: 13 }, (_, index) => (index ? `Cliente ${index}` : LONG_NAME))
const steps = [
  { clave: 'Comisiones', valor: -4_120_000 },
  { clave: 'Impuestos', valor: -3_480_500 },
  { clave: 'Reembolsos', valor: 920_000 },
  { clave: 'Diferencia sin explicar', valor: -1250, tipo: 'diferencia' },
]

export const Points = () => (
  <Cards
    of={[
      widget('dona', 'Por comercio', { puntos: byStore, total: 48_326_540 }, SALES),
      widget('antiguedad', 'Lo que nos deben', {
        puntos: samplePoints(sampleDays(8), sampleValues(8, 9e6, 4)),
        vencido: 18_642_300,
        a_vencer: 26_310_000,
        sin_fecha: { cantidad: 2, valor: 84_000 },
      }),
      widget(
        'barras',
        '13 clientes',
        { puntos: samplePoints(customers, [9e6, 7e6, 4e6, -2e6, 1e6, 9e5, 8e5, 3e5, 2e5, 1e5, 900, null, 5]) },
        SALES,
      ),
      widget('desglose', 'Impuestos', { puntos: TAX_LINES }, { origen: 'impuestos' }),
      widget('cascada', 'Del bruto al neto', { bruto: 48_326_540, neto: 41_644_790, pasos: steps }),
      widget('desglose', 'Desglose', { puntos: byStore, total: 48_326_540 }, SALES),
    ]}
  />
)

const compared: WidgetPayload = {
  filas_comparativo: [
    { clave: 'Payway', actual: 21_400_000, anterior: 19_000_000, diferencia: 2_400_000, variacion: 0.126 },
    { clave: 'Mercado Pago', actual: 9_000_000, anterior: 10_000_000, diferencia: -1_000_000, variacion: -0.1 },
    { clave: 'Naranja X', actual: 840_000, anterior: null, diferencia: null, variacion: null },
  ],
  total_actual: 31_240_000,
  total_anterior: 29_000_000,
}

export const Lists = () => (
  <Cards
    of={[
      widget('comparativo', 'Comparativo', compared, { ...SALES, agrupar: 'plataforma' }),
      widget('mosaico', 'Mosaico', compared, { ...SALES, agrupar: 'plataforma' }),
      widget('hallazgos', 'Para mirar hoy', {
        hallazgos: [
          { tono: 'alerta', texto: '**Corralón Belgrano** no pagó los $ 5.240.800,00 que prometió.', ruta: '/' },
          { tono: 'atencion', texto: 'El lunes vencen **3 cheques**.', ruta: 'https://afuera.test' },
          { texto: '**Quilmes** vendió 22 % más que en mayo.' },
        ],
      }),
      widget('ejecuciones', 'Últimas actualizaciones', {
        jobs: [
          { id: '1', platform: 'Payway', status: 'done', message: '412 ventas nuevas', created_at: 1_781_780_000_000 },
          {
            id: '2',
            platform: 'ARCA',
            status: 'failed',
            error: 'La clave fiscal venció.',
            created_at: 1_781_770_000_000,
          },
        ],
      }),
      widget(
        'calor',
        'Ventas por día',
        {
          puntos: samplePoints(
            sampleDays(180),
            sampleValues(180, 1e6).map((value, index) => (index % 7 === 4 ? null : value)),
          ),
        },
        SALES,
      ),
      widget('nota', 'Nota', { texto: 'Las ventas se cuentan **con IVA**, el día en que se hicieron.' }),
    ]}
  />
)

export const Table = () => (
  <WidgetCard
    w={widget('tabla', 'Facturas de servicios', { ...sampleTable(400), total_filas: 1260 })}
    preview
    interactiveSnapshot
  />
)

export const EmptyAndFailedWidgets = () => (
  <div className="space-y-4">
    <Cards
      narrow
      of={[
        widget('barras', 'Sin puntos', { puntos: [] }, SALES),
        widget('cascada', 'Sin neto', { bruto: 1 }),
        widget('linea', 'Sin vista previa'),
        widget('barras', 'Mal formado', JSON.parse('{ "puntos": [null] }')),
      ]}
    />
    <WidgetCard w={widget('linea', 'El servidor no lo conoce', undefined, SALES)} />
  </div>
)
