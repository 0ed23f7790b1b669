// Widget records and their data are checked here, where they enter a card, so that what draws them may trust its types.
// A bad field reads "—" or is left out, and a bad row goes alone. Sound data are handed on as the same object.
import { asNumber, asRecord, asText, isRecord } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { MISSING } from '#locale/formatNumbers.ts'

type Fields = Record<string, unknown>

const names = (text: string) => new Set(text.trim().split(/\s+/))

// A field's name means the same in every kind, so one table serves them all.

/** May hold a list or a record. Any other field holds a single value, so that a new one needs its name here. */
const HOLDERS = names(`
  _ref abiertos accounts acreditacion activities agenda aging alertas anterior aprobacion areas avisos banco bancos
  bruto_por_plataforma byOwner caja cambios calendario campos campos_tarjeta cartera_inversiones cascada categories
  cheques claves cobertura_base cobros cobros_estado columnas comparacion conceptos contra contraparte cotizaciones
  crm_pipeline cronograma cuentas cuentas_corrientes cuentas_disponibles datos deals decisiones detalle
  detalle_estados detalles dias en_espera errores estado etapas eventos evolucion extra facturas falta_llegar feriados
  filas filas_comparativo filas_objeto finanzas_personales fuente fuentes grupos hallazgos hermanas historial
  impuestos installmentForecast installmentPlans inversiones items jobs kpis lineas liquidacion liquidaciones llego
  mayores_entradas mayores_salidas meses mix_cuotas monedas monedas_disponibles movements movimientos
  netWorthByCurrency objeto opciones operaciones owners pago_banco pasos periodo periodo_anterior plataformas
  por_banco por_campana por_canal por_cuenta por_cuotas por_dia por_empresa por_estado por_mes por_origen por_plan
  por_plataforma por_proveedor por_sucursal por_tarjeta posiciones promociones proximos puntos relaciones reloj
  rendimiento rentabilidad resumen resumen_cierre saldos series sin_banco sin_cruzar sin_dato sin_fecha sin_importe
  stages subscriptions tendencia total total_por_moneda totales tramos ultima ultimas valores vencido_sin_pagar
  vencidas_lista ventas visualizacion zonas`)

/** Lists beside the point of their widget, which stands without them. An empty main list would say "nothing is owed". */
const SIDE_LISTS = names('avisos detalles feriados mayores_entradas mayores_salidas saldos tendencia')
const SIDE_RECORDS = names('cobertura_base comparacion contra periodo_anterior sin_fecha')
const LISTS_OF_TEXTS = names('avisos campos_tarjeta claves opciones owners zonas')

/** Records of a whole widget, and single values or lists in a row. */
const ROW_VALUES = names('banco estado fuente resumen total')
const ROW_LISTS = names('items plataformas valores')

/** What a row cannot be drawn without. */
const NEEDED: Record<string, Fields | undefined> = {
  campos: { clave: MISSING },
  columnas: { clave: MISSING },
  etapas: { filas: [] },
  filas_objeto: { valores: {} },
  mayores_entradas: { concepto: MISSING },
  mayores_salidas: { concepto: MISSING },
  pasos: { clave: MISSING },
  puntos: { clave: MISSING },
  series: { nombre: MISSING, valores: [] },
}

/** What names a row or a column. */
const LABELS = names('clave concepto etiqueta label name nombre plataforma platform texto title titulo')
const TEXTS = names('codigo comercio desde fecha fin hasta hoy mes moneda ref ruta sobre_que tono')

/** What gets added up, where a text would be written behind the sum. */
const FIGURES = names(`
  a_vencer actual alicuota_informada avance base_impuesto bruto cantidad diferencia entradas importe neto
  porcentaje_bruto presupuesto real salidas saldo sin_dato tasa_sobre_base total total_actual total_anterior
  total_filas valor variacion vencido`)

/** What a card reads of its widget's source. The rest is the server's, and goes back to it with the next change. */
const SOURCE_TEXTS = names(`
  agrupar alcance ayuda desde entidad familia hasta html metrica moneda objetivo origen periodo plataforma variante`)

/** Past this a number has lost its last digits, and no company has such a figure. */
const isSound = (value: unknown) => typeof value !== 'number' || Math.abs(value) <= Number.MAX_SAFE_INTEGER

const asWords = (value: unknown) =>
  typeof value === 'string' ? value : typeof value === 'number' && isSound(value) ? String(value) : null

const single = (value: unknown) => (typeof value === 'object' || !isSound(value) ? null : value)

/** The same record while every field passes: tables of thousands of rows come through here. */
function mapFields<Whole extends object>(record: Whole, check: (value: unknown, name: string) => unknown): Whole {
  let changed: Fields | undefined
  for (const name in record) {
    const value = record[name]
    const checked = check(value, name)
    if (checked === value) continue
    changed ??= { ...record } as Fields
    changed[name] = checked
  }
  return (changed as Whole | undefined) ?? record
}

function mapList(list: unknown[], check: (value: unknown) => unknown): unknown[] {
  const checked = list.map(check)
  return checked.some((value, place) => value !== list[place]) ? checked : list
}

function checkList(list: unknown[], name: string): unknown[] {
  if (LISTS_OF_TEXTS.has(name)) return mapList(list, (value) => asWords(value) ?? MISSING)
  if (name === 'valores') return mapList(list, (value) => (isSound(value) ? (asNumber(value) ?? null) : null))
  const rows = list.filter((row) => isRecord(row) && (name !== 'dias' || asText(row.fecha)))
  // Without a single good row a main list is left to fail: it must not pass for an empty one.
  if (!rows.length) return list.length && SIDE_LISTS.has(name) ? [] : list
  return mapList(rows.length < list.length ? rows : list, (row) => checkRow(row as Fields, name))
}

function checkRow(row: Fields, list: string): Fields {
  const needed = NEEDED[list]
  const lacks = needed && Object.keys(needed).some((name) => row[name] == null)
  return checkRecord(lacks ? mapFields({ ...needed, ...row }, (value, name) => value ?? needed[name]) : row, list, true)
}

/** Records whose own fields are named by the company: each holds what a field called after the record would. */
const KEYED = names('por_cuenta relaciones')
/** The fields of a company's own objects may have any name too, but hold single values. */
const CELLS = names('totales valores')

function checkRecord(record: Fields, name: string, inList = false): Fields {
  if (KEYED.has(name)) return mapFields(record, (value) => checkHeld(value, ''))
  const check = CELLS.has(name) ? single : name === 'filas' ? checkCell : checkField
  return mapFields(record, (value, field) => {
    if (inList && ROW_VALUES.has(field)) return single(value)
    if (inList && check === checkField && ROW_LISTS.has(field) && (!value || typeof value !== 'object')) return []
    return check(value, field)
  })
}

/** A table's columns have any name, so a single value stands under each of them. */
const checkCell = (value: unknown, name: string) =>
  typeof value === 'object' && HOLDERS.has(name) ? checkHeld(value, name) : single(value)

const checkHeld = (value: unknown, name: string): unknown =>
  Array.isArray(value) ? checkList(value, name) : isRecord(value) ? checkRecord(value, name) : value

function checkField(value: unknown, name: string): unknown {
  if (SIDE_LISTS.has(name) && !Array.isArray(value)) return []
  if (SIDE_RECORDS.has(name) && !isRecord(value)) return null
  if (name === 'totales' && typeof value !== 'object') return null
  if (name === 'comparacion' && !Array.isArray(asRecord(value).valores)) return null
  if (LABELS.has(name)) return value && (asWords(value) ?? MISSING)
  if (HOLDERS.has(name) && typeof value === 'object') return checkHeld(value, name)
  if (TEXTS.has(name)) return asWords(value)
  return FIGURES.has(name) && typeof value !== 'number' ? null : single(value)
}

/** Fails, with the general message, for an answer that is no data at all. */
export function checkPayload(data: unknown): WidgetPayload {
  if (!isRecord(data)) throw new Error()
  return mapFields(data, checkField)
}

/** All but its `datos`. */
export function checkWidget(w: WidgetRecord): WidgetRecord {
  const source = isRecord(w.fuente)
    ? mapFields(w.fuente, (value, name) => (SOURCE_TEXTS.has(name) ? (asWords(value) ?? undefined) : value))
    : undefined
  return mapFields(w, (value, name) =>
    name === 'titulo' ? (asWords(value) ?? MISSING) : name === 'fuente' ? source : value,
  )
}
