import { capitalize, joinWithDots } from '#base/text.ts'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { CrmStage } from '#core/api/crm.ts'
import type { PortfolioData } from '#core/api/portfolioRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { translateIfKnown } from '#locale/translate.ts'
import '#locale/texts/bills.ts'
import '#locale/texts/collections.ts'
import { stageOf } from '#workspaces/shared/crm.ts'
import type { Filters } from '../../routes/pageOf.ts'
import { centsToUnits } from '../../routes/units.ts'

/** Where the rows are in a widget's data, and the heading of each field that is exported. */
type Layout = [dataset: string | null, list: string, headings: Record<string, string>]

const PAYOUTS = {
  fecha: 'Fecha',
  plataforma_nombre: 'Entidad',
  comprobante: 'Comprobante',
  comercio: 'Comercio',
  bruto: 'Bruto',
  neto: 'Neto',
  total_descontado: 'Descuentos',
  tarjeta: 'Tarjeta',
}

/** The layout of charts that the agent designed, and of pages that it wrote, which get the same rows. */
const DESIGNED: Layout = [
  'visualizacion',
  'filas',
  {
    grupo: 'Grupo',
    fecha: 'Fecha',
    nombre: 'Nombre',
    importe: 'Importe',
    promedio: 'Promedio de 7 días',
    operaciones: 'Operaciones',
    ticket_promedio: 'Ticket promedio',
  },
]

const LAYOUTS: Record<string, Layout> = {
  visualizacion: DESIGNED,
  vista: DESIGNED,
  ventas: [
    'ventas',
    'filas',
    {
      fecha: 'Fecha',
      plataforma_nombre: 'Entidad',
      cupon: 'Cupón',
      comercio: 'Comercio',
      tarjeta: 'Tarjeta',
      bruto: 'Bruto',
    },
  ],
  liquidaciones: ['liquidaciones', 'filas', PAYOUTS],
  cobros: [
    'cobros',
    'filas',
    {
      fecha: 'Fecha',
      plataforma_nombre: 'Entidad',
      comprobante: 'Comprobante',
      estado_banco: 'En el banco',
      bruto: 'Bruto',
      neto: 'Neto',
      comercio: 'Comercio',
      total_descontado: 'Descuentos',
      tarjeta: 'Tarjeta',
    },
  ],
  impuestos: [
    'impuestos',
    'filas',
    { concepto: 'Concepto', jurisdiccion: 'Provincia', plataforma_nombre: 'Entidad', importe: 'Descontado' },
  ],
  promociones: [
    'promociones',
    'por_plan',
    { plataforma_nombre: 'Entidad', tarjeta: 'Tarjeta', plan_nombre: 'Plan', bruto: 'Vendido', costo_total: 'Costo' },
  ],
  cuentas_corrientes: [
    'cuentas_corrientes',
    'filas',
    { nombre: 'Nombre', facturado: 'Facturado', cobrado: 'Pagado', saldo: 'Saldo', vencido: 'Vencido' },
  ],
  facturas: [
    'facturas',
    'filas',
    {
      plataforma_nombre: 'Proveedor',
      numero: 'Comprobante',
      vencimiento: 'Vence',
      estado: 'Estado',
      moneda: 'Moneda',
      total: 'Total',
      fecha: 'Fecha',
      comercio: 'Sucursal',
    },
  ],
  cheques: [
    'cheques',
    'filas',
    {
      fecha: 'Vence',
      numero: 'Número',
      contraparte: 'Contraparte',
      direccion: 'Sentido',
      estado_raw: 'Estado',
      importe: 'Importe',
      banco_nombre: 'Banco',
      emisor: 'Librador',
      emitido_a: 'A la orden de',
    },
  ],
  rentabilidad: ['rentabilidad', 'cascada', { label: 'Concepto', actual: 'Actual', anterior: 'Anterior' }],
  cartera_inversiones: [
    'cartera_inversiones',
    'posiciones',
    { fondo: 'Fondo', banco_nombre: 'Banco', moneda: 'Moneda', valor: 'Valor' },
  ],
  cierre: ['resumen_cierre', 'areas', { titulo: 'Área', resumen: 'Situación' }],
  crm_pipeline: [
    'crm_pipeline',
    'deals',
    {
      title: 'Oportunidad',
      customerName: 'Cliente',
      stage: 'Etapa',
      expectedClose: 'Cierre',
      currency: 'Moneda',
      amountCents: 'Importe',
      weightedCents: 'Ponderado',
      owner: 'Responsable',
    },
  ],
  finanzas_personales: [
    'finanzas_personales',
    'movements',
    {
      date: 'Fecha',
      title: 'Concepto',
      category: 'Categoría',
      kind: 'Tipo',
      currency: 'Moneda',
      monthImpactCents: 'Importe del mes',
    },
  ],
  flujo_caja: [
    'caja',
    'tramos',
    { desde: 'Desde', hasta: 'Hasta', entradas: 'Entradas', salidas: 'Salidas', saldo: 'Saldo' },
  ],
  cuentas: [null, 'cuentas', { banco: 'Banco', cuenta: 'Cuenta', moneda: 'Moneda', saldo: 'Saldo' }],
  calendario: [null, 'dias', { fecha: 'Fecha', total: 'Neto' }],
  agenda: [null, 'dias', { fecha: 'Vence', total: 'Importe' }],
  cronograma: ['cronograma', 'items', { etiqueta: 'Cliente', numero: 'Comprobante', fin: 'Vence', importe: 'Saldo' }],
  cotizaciones: [
    'cotizaciones',
    'ultimas',
    { fecha: 'Fecha', moneda: 'Moneda', tipo: 'Tipo', valor: 'Valor en pesos' },
  ],
  presupuesto: [null, 'meses', { mes: 'Mes', presupuesto: 'Presupuesto', real: 'Real', desvio: 'Desvío' }],
}

/** Returns a field's value as the screen shows it, for example an amount in currency units or a state's label. */
export function displayedValue(row: Record<string, unknown>, field: string) {
  const value = row[field]
  if (field.endsWith('Cents')) return centsToUnits(asNumber(value) ?? null)
  if (field === 'estado') return translateIfKnown(`bills.due_${value}`, 'es') || value
  if (field === 'estado_banco') return translateIfKnown(`collections.bank_${value}`, 'es')
  if (field === 'contraparte') {
    return row.direccion === 'recibido' ? row.emisor || row.emitido_a : row.emitido_a || row.emisor
  }
  if (field === 'direccion') return value === 'recibido' ? 'Recibido' : 'Emitido'
  if (field === 'stage') return stageOf(value as CrmStage).label
  if (field === 'kind') return value === 'income' ? 'Ingreso' : 'Gasto'
  return value
}

const datasetOf = (kind: string, data: object) => {
  const name = LAYOUTS[kind]?.[0]
  return asRecord(name ? asRecord(data)[name] : data)
}

/** Returns the currency of a workspace that lists one currency at a time. */
const displayedCurrency = (kind: string, source: Record<string, unknown>) =>
  kind === 'crm_pipeline' ? '' : asText(source.moneda_activa ?? source.moneda)

/** Returns the currencies that a workspace shows only after switching to them. */
export function otherCurrencies(kind: string, data: object): string[] {
  const source = datasetOf(kind, data)
  const shown = displayedCurrency(kind, source)
  const all = asList(source.monedas).map((currency) => asText(asRecord(currency).moneda) || asText(currency))
  return shown ? all.filter((currency) => currency !== shown) : []
}

/** Returns the main table of a workspace, with a note about the currency and the period of its data. */
export function workspaceGrid(kind: string, data: object) {
  const layout = LAYOUTS[kind]
  if (!layout) return undefined
  const [, list, headings] = layout
  const source = datasetOf(kind, data)
  const { desde, hasta } = asRecord(source.periodo) as Record<string, string | undefined>
  const rows = asList(source[list]).map(asRecord)
  // Leave out fields that are null in every row, because the user may not see them. An empty column "En el banco" would
  // look as if no money had arrived.
  const fields = Object.keys(headings).filter((field) => !rows.length || rows.some((row) => row[field] != null))
  return {
    /**
     * An export contains the current accounts of customers and of suppliers. The title says which of them are in this
     * table.
     */
    title: kind === 'cuentas_corrientes' ? capitalize(asText(source.tipo)) : undefined,
    grid: [
      fields.map((field) => headings[field]),
      ...rows.map((row) => fields.map((field) => displayedValue(row, field))),
    ],
    note: joinWithDots(
      displayedCurrency(kind, source),
      desde && hasta && `${formatDate(desde)} al ${formatDate(hasta)}`,
    ),
  }
}

/** Returns the rows of one view of the investment accounts. Two of the five views show only sums, and have no rows. */
export function portfolioGrid({ grupos, eventos, movimientos }: PortfolioData, view: unknown, filters: Filters) {
  const { cuenta_inversiones: account, moneda_inversiones: currency } = filters
  const isChosen = ({ cuenta, moneda }: { cuenta: string; moneda: string }) =>
    (!account || cuenta === account) && (!currency || moneda === currency)
  if (view === 'cartera') {
    const positions = grupos.flatMap(({ posiciones }) => posiciones).filter(isChosen)
    return [
      ['Inversión', 'Cuenta', 'Moneda', 'Costo', 'Resultado', 'Valor'],
      ...positions.map((position) => [
        position.nombre,
        position.cuenta,
        position.moneda,
        centsToUnits(position.costo),
        centsToUnits(position.resultado),
        centsToUnits(position.valor),
      ]),
    ]
  }
  const entries = { cobros: eventos, movimientos }[String(view)] ?? []
  return [
    ['Fecha', 'Concepto', 'Cuenta', 'Estado', 'Moneda', 'Importe', 'Tipo'],
    ...entries
      .filter(isChosen)
      .map((entry) => [
        entry.fecha,
        entry.nombre,
        entry.cuenta,
        entry.estado,
        entry.moneda,
        centsToUnits(entry.importe),
        entry.tipo,
      ]),
  ]
}
