import { joinFacts } from '#base/text.ts'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { CrmStage } from '#core/api/crm.ts'
import { formatDate } from '#locale/formatDates.ts'
import { knownText } from '#locale/translate.ts'
import '#locale/texts/bills.ts'
import { stageOf } from '#workspaces/shared/crm.ts'
import { units } from '../../routes/units.ts'

/** Where the rows lie in a widget's data, and the heading of each field that is taken. */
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

const LAYOUTS: Record<string, Layout> = {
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
  cobros: ['cobros', 'filas', PAYOUTS],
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
      banco_nombre: 'Banco',
      emitido_a: 'A la orden de',
      estado_raw: 'Estado',
      importe: 'Importe',
      direccion: 'Recibido o emitido',
      emisor: 'Librador',
    },
  ],
  rentabilidad: ['rentabilidad', 'cascada', { label: 'Concepto', actual: 'Actual', anterior: 'Anterior' }],
  cartera_inversiones: ['cartera_inversiones', 'posiciones', { fondo: 'Fondo', moneda: 'Moneda', valor: 'Valor' }],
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
  presupuesto: [null, 'meses', { mes: 'Mes', presupuesto: 'Presupuesto', real: 'Real', desvio: 'Desvío' }],
}

/** An amount in units, and a state, a stage or a kind in the screen's word. */
export function shownCell(row: Record<string, unknown>, field: string) {
  const value = row[field]
  if (field.endsWith('Cents')) return units(asNumber(value) ?? null)
  if (field === 'estado') return knownText(`bills.due_${value}`, 'es') || value
  if (field === 'direccion') return value === 'recibido' ? 'Recibido' : 'Emitido'
  if (field === 'stage') return stageOf(value as CrmStage).label
  if (field === 'kind') return value === 'income' ? 'Ingreso' : 'Gasto'
  return value
}

/**
 * The main table of a workspace as it starts, with a note of the period that it chose by itself, and of the currency
 * unless each row names its own.
 */
export function workspaceGrid(kind: string, data: object) {
  const layout = LAYOUTS[kind]
  if (!layout) return undefined
  const [dataset, list, headings] = layout
  const source = asRecord(dataset ? asRecord(data)[dataset] : data)
  const { desde, hasta } = asRecord(source.periodo) as Record<string, string | undefined>
  const cellsOf = (row: Record<string, unknown>) => Object.keys(headings).map((field) => shownCell(row, field))
  return {
    grid: [Object.values(headings), ...asList(source[list]).map(asRecord).map(cellsOf)],
    note: joinFacts(
      !Object.values(headings).includes('Moneda') && asText(source.moneda_activa ?? source.moneda),
      desde && hasta && `${formatDate(desde)} al ${formatDate(hasta)}`,
    ),
  }
}
