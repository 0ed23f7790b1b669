import { HTTPException } from 'hono/http-exception'
import { joinWithDots } from '#base/text.ts'
import { asNumber, asText } from '#base/values.ts'
import type { BanksData } from '#core/api/bankRecords.ts'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { DataObject, ObjectField, ObjectRow } from '#core/api/objectRecords.ts'
import type { PortfolioData } from '#core/api/portfolioRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import {
  hasNoSubtitle,
  hasOwnHeader,
  hidesPeriodLabel,
  usesSectionFilters,
  usesSectionSearch,
} from '#kit/sections/kindTraits.ts'
import { formatDate, formatIsoValue, formatPeriod } from '#locale/formatDates.ts'
import { formatCentsForInput, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { isMoneyField, visibleFields } from '#widgets/objects/fieldValues.ts'
import type { Session } from '../../accounts.ts'
import { facetsOf } from '../../board/facets.ts'
import { computeWidgetData } from '../../board/widgets.ts'
import type { Demo } from '../../demo.ts'
import type { Filters } from '../../routes/pageOf.ts'
import { parsePeriod } from '../../routes/periods.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { displayedValue, otherCurrencies, portfolioGrid, workspaceGrid } from './workspaceGrids.ts'

export type Cell = string | number | null
export type Table = {
  title: string
  head: string[]
  rows: Cell[][]
  /** Whether each column has numbers that are not amounts. These keep their own decimals. */
  plain: boolean[]
  ofRecords?: boolean
  /** A table that the company created, whose file it may want to import again. */
  isOwn?: boolean
}
/** The data of a section at one moment. `filters` describes the section's filters, and is empty if there are none. */
export type Snapshot = { title: string; filters: string; day: string; tables: Table[] }

const RECORD_COLUMNS = Object.entries({
  fecha: 'Fecha',
  plataforma: 'Entidad',
  comprobante: 'Comprobante',
  comercio: 'Comercio',
  bruto: 'Bruto',
  neto: 'Neto',
}).map(([clave, titulo]) => ({ clave, titulo }))

const unitOf = ({ fuente }: WidgetRecord) => (fuente?.metrica === 'cantidad' ? 'cantidad' : (fuente?.moneda ?? 'ARS'))

const balancesGrid = ({ cuentas }: BanksData) => [
  ['Banco', 'Cuenta', 'Moneda', 'Saldo'],
  ...cuentas.map(({ banco, cuenta, moneda, saldo }) => [banco, cuenta, moneda, centsToUnits(saldo)]),
]

const movementsTable = ({ movimientos, periodo }: BanksData): Table => ({
  title: `Movimientos (${formatDate(periodo?.desde)} al ${formatDate(periodo?.hasta)})`,
  head: ['Fecha', 'Movimiento', 'Banco', 'Moneda', 'Importe', 'Saldo', 'Cuenta', 'Referencia'],
  rows: movimientos.map(({ fecha, descripcion, banco, cuenta, moneda, importe, saldo, referencia }) =>
    [fecha, descripcion, banco, moneda, centsToUnits(importe), centsToUnits(saldo), cuenta, referencia].map(
      toTableCell,
    ),
  ),
  plain: [],
  ofRecords: true,
})

/** Returns the rows of a table that the company created, with the titles of the rows that they refer to. */
const ownTableGrid = (object: DataObject, rows: ObjectRow[]) => {
  const fields = visibleFields(object)
  const headingOf = ({ nombre, moneda }: ObjectField) => (moneda && moneda !== 'ARS' ? `${nombre} (${moneda})` : nombre)
  const cellOf = ({ valores, relaciones = {} }: ObjectRow, key: string) =>
    relaciones[String(valores[key])]?.titulo ?? valores[key]
  return [fields.map(headingOf), ...rows.map((row) => fields.map(({ clave }) => cellOf(row, clave)))]
}

/** Returns a widget's data as rows. A widget without figures has only the heading. */
function widgetGrid({ fuente }: WidgetRecord, data: WidgetPayload, filters: Filters): unknown[][] {
  const { filas, columnas = RECORD_COLUMNS, filas_comparativo: compared, claves, series, pasos } = data
  if (data.inversiones) return portfolioGrid(data.inversiones as PortfolioData, fuente?.vista_inversiones, filters)
  if (data.banco) return balancesGrid(data.banco as BanksData)
  if (data.filas_objeto) return ownTableGrid(data.objeto as DataObject, data.filas_objeto as ObjectRow[])
  if (filas)
    return [
      columnas.map(({ titulo }) => titulo),
      ...filas.map((row) => columnas.map(({ clave }) => displayedValue(row, clave))),
    ]
  if (claves && series) {
    const rows = claves.map((clave, index) => [clave, ...series.map(({ valores }) => valores[index])])
    return [['Período', ...series.map(({ nombre }) => nombre)], ...rows]
  }
  const points = pasos
    ? [{ clave: 'Bruto', valor: data.bruto }, ...pasos, { clave: 'Neto', valor: data.neto }]
    : data.puntos
  if (!compared) return [['Concepto', 'Valor'], ...(points ?? []).map(({ clave, valor }) => [clave, valor])]
  return [
    ['Concepto', 'Actual', 'Anterior'],
    ...compared.map(({ clave, actual, anterior }) => [clave, actual, anterior]),
  ]
}

const toTableCell = (value: unknown): Cell =>
  typeof value === 'boolean' ? (value ? 'Sí' : 'No') : (asNumber(value) ?? (asText(value) || null))

/** Returns the widget's own period, unless the user has chosen a period for the whole section. */
function ownPeriodLabel(widget: WidgetRecord, filters: Filters, today: string) {
  const showsNoPeriod = hasOwnHeader(widget) || hasNoSubtitle(widget) || hidesPeriodLabel(widget)
  // These widgets have a period too, although neither their card nor their response contains it.
  const hasHiddenPeriod = widget.tipo === 'vista' || widget.tipo === 'promociones'
  if ((showsNoPeriod && !hasHiddenPeriod) || filters.periodo || filters.desde || filters.hasta) return undefined
  const { periodo, desde, hasta } = widget.fuente ?? {}
  const period = parsePeriod({ periodo, desde, hasta }, today, '30d')
  return period && `${formatDate(period.desde)} al ${formatDate(period.hasta)}`
}

const titleWithNote = (title: string, note: unknown) => (note ? `${title} (${note})` : title)

type WidgetWithData = { widget: WidgetRecord; data: WidgetPayload }

function createTables(shown: WidgetWithData[], filters: Filters, today: string): Table[] {
  const daysOf = (widget: WidgetRecord) => ownPeriodLabel(widget, filters, today)
  const indicators = shown
    .filter(({ widget }) => widget.tipo === 'kpi' || widget.tipo === 'progreso')
    .map(({ widget, data }) => [titleWithNote(widget.titulo, daysOf(widget)), unitOf(widget), data.valor ?? null])
  const others = shown.flatMap(({ widget, data }): Table[] => {
    const workspace = workspaceGrid(widget.tipo, data)
    const [head = [], ...rows] = workspace?.grid ?? widgetGrid(widget, data, filters)
    const title = workspace?.title ?? widget.titulo
    const table = {
      title: titleWithNote(title, joinWithDots(workspace?.note || widget.fuente?.moneda, daysOf(widget))),
      head: head.map(asText),
      rows: rows.map((row) => row.map(toTableCell)),
      plain: data.objeto
        ? visibleFields(data.objeto as DataObject).map((field) => !isMoneyField(field))
        : head.map((heading) => heading === 'Operaciones' || unitOf(widget) === 'cantidad'),
      ofRecords: widget.tipo === 'tabla',
      isOwn: Boolean(data.objeto),
    }
    return data.banco ? [table, movementsTable(data.banco as BanksData)] : [table]
  })
  const head = ['Indicador', 'Unidad', 'Valor']
  const all: Table[] = [{ title: 'Indicadores', head, rows: indicators, plain: [] }, ...others]
  return all.filter(({ rows, ofRecords }) => rows.length || ofRecords)
}

function describeFilters(demo: Demo, session: Session, section: SectionRecord, filters: Filters): string {
  const { company, period, platform, store, card, dateKind } = scopeOf(demo, session, filters, 'todo')
  const { plataformas, comercios } = facetsOf(demo, session, section)
  const { access } = session.user
  const limits = access?.admin ? undefined : access
  const companies = session.organization.companies
    .filter(({ id }) => !limits?.empresas || limits.empresas.includes(id))
    .map(({ id, nombre }) => ({ valor: id, nombre }))
  /** Returns what the user chose, or else everything that a limited access lets them see. */
  const namesOf = (chosen: string | null, all: typeof companies = [], limit?: string[] | null) =>
    all.find(({ valor }) => valor === chosen)?.nombre ??
    (chosen || (limit && all.map(({ nombre }) => nombre).join(', ')))

  return joinWithDots(
    namesOf(company, companies, limits?.empresas),
    period ? `Del ${formatDate(period.desde)} al ${formatDate(period.hasta)}` : filters.periodo && 'Todas las fechas',
    dateKind === 'presentacion' && 'Por fecha de presentación',
    namesOf(platform, plataformas, limits?.plataformas),
    namesOf(store, comercios, limits?.comercios),
    card,
    filters.buscar && `Búsqueda: ${filters.buscar}`,
  )
}

/** Whether the section is limited, for example to one store, but the widget ignores that and shows all data. */
const ignoresLimit = (widget: WidgetRecord, { plataforma, comercio, tarjeta, buscar }: Filters) =>
  ((plataforma || comercio || tarjeta) && !usesSectionFilters(widget)) || (buscar && !usesSectionSearch(widget))

/**
 * Returns the data of all tabs of the section that the user may see, in every currency. A public page has less, because
 * the user may not notice what another tab would reveal: no suppliers in the current accounts, and no widget that
 * ignores the section's filters.
 */
export function createSnapshot(
  demo: Demo,
  session: Session,
  section: SectionRecord,
  filters: Filters,
  isPublic = false,
): Snapshot {
  const described = describeFilters(demo, session, section, filters)
  const shown = section.widgets.flatMap((widget) => {
    if (isPublic && ignoresLimit(widget, filters)) return []
    const withAllRows = { ...widget, fuente: { ...widget.fuente, todas_las_filas: true } }
    const computeData = (choice: Filters) => computeWidgetData(demo, session, withAllRows, { ...filters, ...choice })
    const hasSides = widget.tipo === 'cuentas_corrientes' && !isPublic
    const sides = hasSides ? [{ tipo: 'clientes' }, { tipo: 'proveedores' }] : [{}]
    return sides.flatMap((side) => {
      try {
        const data = computeData(side)
        const others = otherCurrencies(widget.tipo, data).map((moneda) => computeData({ ...side, moneda }))
        return [data, ...others].map((payload) => ({ widget, data: payload }))
      } catch (error) {
        if (error instanceof HTTPException && error.status === 403) return []
        throw error
      }
    })
  })
  const day = demo.today()
  return { title: section.titulo, filters: described, day, tables: createTables(shown, filters, day) }
}

export const snapshotCaption = ({ filters, day }: Snapshot) => joinWithDots(filters, `Datos al ${formatDate(day)}`)

/** Formats a cell for a PDF file or a shared page. */
export function formatCell({ plain }: Table, cell: Cell, row: Cell[], column: number): string {
  if (typeof cell !== 'number') return cell === null ? MISSING : (formatIsoValue(cell) ?? formatPeriod(cell))
  return plain[column] || row.includes('cantidad') ? formatNumber(cell, 4) : formatCentsForInput(Math.round(cell * 100))
}
