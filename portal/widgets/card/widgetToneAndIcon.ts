// The color tone and the icon in a card's header.

import type { WidgetKind, WidgetRecord } from '#core/api/boardRecords.ts'
import type { KpiPayload } from '#core/api/widgetRecords.ts'
import {
  ArrowPathIcon,
  ArrowsRightLeftIcon,
  BoxIcon,
  BreakdownIcon,
  BuildingLibraryIcon,
  CalendarDaysIcon,
  CalendarIcon,
  ChartBarIcon,
  ClockIcon,
  CollectionsIcon,
  ColumnsIcon,
  CreditCardIcon,
  DensityIcon,
  DocumentTextIcon,
  FigureIcon,
  FileIcon,
  HashtagIcon,
  InstallmentsIcon,
  MapIcon,
  NoticeIcon,
  ReceiptIcon,
  StoreIcon,
  TableCellsIcon,
  TaxesIcon,
  TrendUpIcon,
} from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import type { Tone } from '../charts/colors.ts'

/** A table of values. Each row has a value, followed by the kinds for which it is used. */
type ByKinds<Value, Kind = string> = Array<[Value, ...kinds: Kind[]]>

const TONES: ByKinds<Tone, WidgetKind> = [
  ['amber', 'hallazgos', 'cierre', 'impuestos', 'facturas'],
  ['neutral', 'nota', 'ejecuciones'],
  ['green', 'calendario', 'agenda', 'cronograma', 'ventas', 'banco'],
  ['teal', 'formulario', 'cuentas', 'cobros_estado'],
  ['teal', 'conciliacion_bancaria', 'conciliacion_ventas', 'conciliacion_liquidaciones'],
  ['blue', 'tabla', 'kanban', 'inversiones', 'cartera_inversiones', 'flujo_caja', 'presupuesto', 'cotizaciones'],
  ['blue', 'mapa', 'liquidaciones', 'cobros', 'cheques', 'reloj'],
]

const ICONS: ByKinds<Icon, WidgetKind> = [
  [TrendUpIcon, 'linea', 'area', 'inversiones'],
  [TaxesIcon, 'impuestos', 'presupuesto', 'cascada'],
  [TableCellsIcon, 'tabla'],
  [ClockIcon, 'reloj', 'antiguedad'],
  [DensityIcon, 'cronograma'],
  [MapIcon, 'mapa', 'cotizaciones'],
  [BreakdownIcon, 'desglose'],
  [CollectionsIcon, 'flujo_caja', 'cuentas', 'cobros_estado', 'cobros', 'cheques'],
  [NoticeIcon, 'hallazgos', 'cierre'],
  [ArrowPathIcon, 'ejecuciones'],
  [CalendarIcon, 'calendario'],
  [CalendarDaysIcon, 'agenda'],
  [ColumnsIcon, 'kanban'],
  [DocumentTextIcon, 'formulario', 'facturas'],
  [BoxIcon, 'objeto'],
  [FileIcon, 'nota'],
  [ArrowsRightLeftIcon, 'conciliacion_bancaria', 'conciliacion_ventas', 'conciliacion_liquidaciones'],
  [CreditCardIcon, 'liquidaciones'],
  [StoreIcon, 'ventas'],
  [InstallmentsIcon, 'promociones'],
  [BuildingLibraryIcon, 'banco'],
]

const findByKind = <Value>(table: ByKinds<Value>, kind = '') => table.find(([, ...kinds]) => kinds.includes(kind))?.[0]

export const widgetTone = ({ tipo }: WidgetRecord) => findByKind(TONES, tipo) ?? 'violet'
export const widgetIcon = ({ tipo }: WidgetRecord) => findByKind(ICONS, tipo) ?? ChartBarIcon

const ENTITY_TONES: ByKinds<Tone> = [
  ['blue', 'ventas', 'liquidaciones'],
  ['green', 'movimientos'],
  ['amber', 'facturas', 'documentos'],
]
const SCOPE_TONES: ByKinds<Tone> = [
  ['amber', 'impuestos'],
  ['rose', 'descuentos'],
]

export function kpiTone({ fuente }: WidgetRecord, { tono }: KpiPayload): Tone {
  if (tono === 'alerta') return 'red'
  if (tono === 'atencion') return 'amber'
  if (fuente?.metrica === 'cantidad') return 'teal'
  if (fuente?.origen === 'impuestos') return findByKind(SCOPE_TONES, fuente.alcance) ?? 'violet'
  if (fuente?.origen === 'promociones') return 'rose'
  return findByKind(ENTITY_TONES, fuente?.entidad) ?? 'violet'
}

const ORIGIN_ICONS: ByKinds<Icon> = [
  [TaxesIcon, 'impuestos'],
  [InstallmentsIcon, 'promociones'],
  [BoxIcon, 'objeto'],
  [ReceiptIcon, 'facturacion'],
]
const ENTITY_ICONS: ByKinds<Icon> = [
  [StoreIcon, 'ventas'],
  [BuildingLibraryIcon, 'movimientos'],
  [DocumentTextIcon, 'facturas'],
  [FileIcon, 'documentos'],
]

export function kpiIcon({ fuente }: WidgetRecord): Icon {
  const { metrica, origen, alcance, entidad, contra } = fuente ?? {}
  if (metrica === 'cantidad') return HashtagIcon
  if (origen === 'impuestos' && alcance === 'descuentos') return CreditCardIcon
  const settlementsIcon = metrica === 'bruto' ? CreditCardIcon : CollectionsIcon
  const entityIcon = entidad === 'liquidaciones' ? settlementsIcon : findByKind(ENTITY_ICONS, entidad)
  return findByKind(ORIGIN_ICONS, origen) ?? entityIcon ?? (contra ? TaxesIcon : FigureIcon)
}
