import { asRecord, asText } from '#base/values.ts'
import { hasPermission } from '#core/access.ts'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { usesSectionSearch } from '#kit/sections/kindTraits.ts'
import type { Session } from '../accounts.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { modulesIn } from '../modulesIn.ts'
import { type Filters, MAX_ROWS } from '../routes/pageOf.ts'
import { maySeeAllStores, requirePermission } from '../routes/requirePermission.ts'
import { type Scope, scopeOf } from '../routes/scopeOf.ts'
import { sectionsOf } from './sections.ts'

export type WidgetFile = {
  kinds: string[]
  /**
   * If set, the file computes only widgets whose source has this `origen`. Other widgets of the same kind have another
   * file.
   */
  origin?: string
  needs?: Permission | ((widget: WidgetRecord) => Permission | undefined)
  /** Rejects users who see only some stores. */
  ofWholeCompany?: boolean | ((widget: WidgetRecord) => boolean)
  /** Set for a widget that shows no data of the company, such as a clock. */
  ofNoCompany?: boolean
  data(scope: Scope, widget: WidgetRecord): object
  /** Returns the records behind the point with this `ref`, which can be empty. Null stands for the whole widget. */
  detail?(scope: Scope, widget: WidgetRecord, ref: string | null): object
}

export const WIDGET_FILES = modulesIn<WidgetFile>(new URL('../widgets/', import.meta.url))

const PERIOD_FILTERS = ['periodo', 'desde', 'hasta']
const OTHER_FILTERS = ['sociedad', 'plataforma', 'comercio', 'tarjeta', 'tipo_fecha']

export function findWidget(demo: Demo, { organization }: Session, id: string): WidgetRecord {
  const widgets = sectionsOf(organization, demo).flatMap((section) => section.widgets)
  return widgets.find((widget) => widget.id === id) ?? rejectRequest(404, 'Ese widget ya no existe.')
}

/**
 * Returns the filters for a widget's data. The section's filters replace those of the widget, and a period in the
 * section replaces the widget's period completely. If an export asks for all rows, a workspace also gets a high
 * `limite`.
 */
function mergeFilters(widget: WidgetRecord, requestFilters: Filters): Filters {
  const { fuente } = widget
  const inherited = PERIOD_FILTERS.some((key) => requestFilters[key])
    ? OTHER_FILTERS
    : [...OTHER_FILTERS, ...PERIOD_FILTERS]
  const own = inherited.map((key) => [key, asText(asRecord(fuente)[key])])
  if (asRecord(fuente).todas_las_filas) own.push(['limite', `${MAX_ROWS}`])
  const isSupported = (key?: string) => key !== 'buscar' || usesSectionSearch(widget)
  return Object.fromEntries(
    [...own, ...Object.entries(requestFilters)].filter(([key, value]) => value && isSupported(key)),
  )
}

function findWidgetFile(widget: WidgetRecord) {
  const ofKind = WIDGET_FILES.all().filter(({ kinds }) => kinds.includes(widget.tipo))
  return (
    ofKind.find(({ origin }) => origin && origin === asRecord(widget.fuente).origen) ??
    ofKind.find(({ origin }) => !origin)
  )
}

export function permissionToSee(widget: WidgetRecord) {
  const needs = findWidgetFile(widget)?.needs
  return typeof needs === 'function' ? needs(widget) : needs
}

export function mayReadWidget(session: Session, widget: WidgetRecord) {
  const permission = permissionToSee(widget)
  const { ofWholeCompany } = findWidgetFile(widget) ?? {}
  const isLimited = typeof ofWholeCompany === 'function' ? ofWholeCompany(widget) : ofWholeCompany
  return (!isLimited || maySeeAllStores(session)) && (!permission || hasPermission(session.user.access, permission))
}

/**
 * Whether the section appears on this user's board. It must have a widget with company data that the user may see, or
 * only widgets without such data.
 */
export function mayOpenSection(session: Session, { widgets }: SectionRecord) {
  const withCompanyData = widgets.filter((widget) => !findWidgetFile(widget)?.ofNoCompany)
  return withCompanyData.length === 0 || withCompanyData.some((widget) => mayReadWidget(session, widget))
}

/**
 * Returns the file that computes the widget's data, and the scope of the request. Responds with an error if the user
 * lacks the widget's permission.
 */
function resolveWidgetRequest(demo: Demo, session: Session, widget: WidgetRecord, filters: Filters) {
  const file =
    findWidgetFile(widget) ?? rejectRequest(404, 'El servidor de demostración no calcula este tipo de widget.')
  const permission = permissionToSee(widget)
  if (permission) requirePermission(session, permission)
  return { file, scope: scopeOf(demo, session, mergeFilters(widget, filters)) }
}

export function computeWidgetData(
  demo: Demo,
  session: Session,
  widget: WidgetRecord,
  filters: Filters = {},
): WidgetPayload {
  const { file, scope } = resolveWidgetRequest(demo, session, widget, filters)
  return { ...file.data(scope, widget) }
}

export function computeWidgetDetail(
  demo: Demo,
  session: Session,
  widget: WidgetRecord,
  { ref, ...filters }: Filters,
): object {
  const { file, scope } = resolveWidgetRequest(demo, session, widget, filters)
  return file.detail?.(scope, widget, ref ?? null) ?? rejectRequest(404, 'Este widget no tiene detalle.')
}
