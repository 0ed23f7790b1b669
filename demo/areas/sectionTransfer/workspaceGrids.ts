import { joinFacts } from '#base/text.ts'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import { formatDate } from '#locale/formatDates.ts'
import { units } from '../../routes/units.ts'

/** Where the rows lie in a widget's data, and the heading of each field that is taken. */
type Layout = [dataset: string | null, list: string, headings: Record<string, string>]

const PAYOUTS = { nombre: 'Entidad', bruto_liquidado: 'Bruto', total_descontado: 'Descuentos', neto_liquidado: 'Neto' }

const LAYOUTS: Record<string, Layout> = {
  ventas: ['ventas', 'por_plataforma', { nombre: 'Entidad', bruto_vendido: 'Vendido', en_cuotas_bruto: 'En cuotas' }],
  liquidaciones: ['liquidaciones', 'por_plataforma', PAYOUTS],
  cobros: ['cobros', 'por_plataforma', PAYOUTS],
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
    { nombre: 'Cliente', facturado: 'Facturado', cobrado: 'Cobrado', saldo: 'Saldo', vencido: 'Vencido' },
  ],
  facturas: ['facturas', 'por_proveedor', { nombre: 'Proveedor', pendiente: 'Pendiente', vencidas: 'Vencido' }],
  cheques: ['cheques', 'por_estado', { clave: 'Estado', importe: 'Importe' }],
  rentabilidad: ['rentabilidad', 'cascada', { label: 'Concepto', actual: 'Actual', anterior: 'Anterior' }],
  cartera_inversiones: ['cartera_inversiones', 'posiciones', { fondo: 'Fondo', moneda: 'Moneda', valor: 'Valor' }],
  cierre: ['resumen_cierre', 'areas', { titulo: 'Área', resumen: 'Situación' }],
  crm_pipeline: ['crm_pipeline', 'stages', { label: 'Etapa', totalCents: 'Total', weightedCents: 'Ponderado' }],
  finanzas_personales: ['finanzas_personales', 'categories', { category: 'Categoría', spentCents: 'Gastado' }],
  flujo_caja: [
    'caja',
    'tramos',
    { desde: 'Desde', hasta: 'Hasta', entradas: 'Entradas', salidas: 'Salidas', saldo: 'Saldo' },
  ],
  cuentas: [null, 'cuentas', { banco: 'Banco', cuenta: 'Cuenta', moneda: 'Moneda', saldo: 'Saldo' }],
  calendario: [null, 'dias', { fecha: 'Fecha', total: 'Neto' }],
  agenda: [null, 'dias', { fecha: 'Vence', total: 'Importe' }],
  cronograma: ['cronograma', 'items', { etiqueta: 'Cliente', numero: 'Comprobante', fin: 'Vence', importe: 'Saldo' }],
  presupuesto: [null, 'meses', { mes: 'Mes', presupuesto: 'Presupuesto', real: 'Real', desvio: 'Desvío' }],
}

/** The main table of a workspace as it starts, with a note of the currency and period that it chose by itself. */
export function workspaceGrid(kind: string, data: object) {
  const layout = LAYOUTS[kind]
  if (!layout) return undefined
  const [dataset, list, headings] = layout
  const source = asRecord(dataset ? asRecord(data)[dataset] : data)
  const { desde, hasta } = asRecord(source.periodo) as Record<string, string | undefined>
  const cellsOf = (row: Record<string, unknown>) =>
    Object.keys(headings).map((field) => (field.endsWith('Cents') ? units(asNumber(row[field]) ?? null) : row[field]))
  return {
    grid: [Object.values(headings), ...asList(source[list]).map(asRecord).map(cellsOf)],
    note: joinFacts(
      asText(source.moneda_activa ?? source.moneda),
      desde && hasta && `${formatDate(desde)} al ${formatDate(hasta)}`,
    ),
  }
}
