import { asNumber, asRecord, asText } from '#base/values.ts'
import type { CreatedAlert, NewAlert, NewOutput } from '#core/api/boardRecords.ts'
import type { Organization, Session } from '../accounts.ts'
import { findSection } from '../board/sections.ts'
import { computeWidgetData, findWidget } from '../board/widgets.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { pause } from '../routes/timers.ts'
import { channelsOf } from './channels/deliveries.ts'
import { inboxOf } from './documents/inbox.ts'
import { removeWidget, resizeOrMoveWidget } from './widgetActions/layout.ts'
import { parseChannels, parseReport } from './widgetActions/reports.ts'
import { sendRows } from './widgetActions/sendings.ts'

const automationsOf = statePerOwner((_: Organization) => ({ alerts: [] as NewAlert[], outputs: [] as NewOutput[] }))

export default function addWidgetActionRoutes(demo: Demo) {
  const activeChannels = ({ organization }: Session) =>
    channelsOf(organization, demo).canales.flatMap(({ activo, nombre }) => (activo ? nombre : []))
  const findDestination = ({ organization }: Session, name: unknown) =>
    inboxOf(organization, demo).destinations.find(({ nombre }) => nombre === name) ??
    rejectRequest(404, 'No encontramos ese destino.')

  function widgetOfKind(session: Session, id: unknown, kind: string) {
    const widget = findWidget(demo, session, asText(id))
    return widget.tipo === kind ? widget : rejectRequest(400, 'Eso no se puede hacer con este tipo de widget.')
  }

  function requestedWidget(c: DemoContext) {
    const session = requirePermission(c.var.session, 'editar_tablero')
    const widget = findWidget(demo, session, asText(c.req.param('id')))
    return [findSection(demo, session.organization, widget.seccion_id).widgets, widget] as const
  }

  demo.api.patch('/widgets/:id', async (c) => {
    const change = await parseBody(c)
    resizeOrMoveWidget(...requestedWidget(c), change)
    return c.json({ ok: true })
  })
  demo.api.delete('/widgets/:id', (c) => {
    removeWidget(...requestedWidget(c))
    return c.json({ ok: true })
  })

  demo.api.post('/widgets/:id/enviar', async (c) => {
    const session = requirePermission(c.var.session, 'enviar_erp')
    const { destino, filtros, confirmar } = await parseBody(c)
    const table = widgetOfKind(session, c.req.param('id'), 'tabla')
    const withAllRows = { ...table, fuente: { ...table.fuente, todas_las_filas: true } }
    const filters = Object.fromEntries(Object.entries(asRecord(filtros)).map(([key, value]) => [key, asText(value)]))
    const { filas = [] } = computeWidgetData(demo, session, withAllRows, filters)
    await pause(demo, 700)
    return c.json(sendRows(demo, filas, findDestination(session, destino), confirmar === true))
  })

  demo.api.post('/outputs', async (c) => {
    const session = requirePermission(requirePermission(c.var.session, 'enviar_erp'), 'automatizar')
    const { nombre, destino, filtro } = await parseBody(c)
    const { id: widget } = widgetOfKind(session, asRecord(filtro).widget, 'tabla')
    const { id, envio_real } = findDestination(session, destino)
    const { outputs } = automationsOf(session.organization, demo)
    if (outputs.some((output) => output.destino === id && output.filtro.widget === widget))
      rejectRequest(409, 'Las filas nuevas de esta tabla ya se envían solas a ese destino.')
    outputs.push({ nombre: asText(nombre), destino: id, filtro: { widget } })
    return c.json({ envio_real_habilitado: envio_real })
  })

  demo.api.post('/alerts', async (c) => {
    const { session } = c.var
    const form = await parseBody(c)
    const { widget: id, cuando, valor: limit } = asRecord(form.condicion)
    const widget = widgetOfKind(session, id, 'kpi')
    const valor = asNumber(limit) ?? rejectRequest(400, 'Escribí el valor.')
    if (cuando !== 'mayor' && cuando !== 'menor') return rejectRequest(400, 'Elegí cuándo querés el aviso.')
    const active = activeChannels(session)
    const canales = parseChannels(form.canales, active)
    const now = computeWidgetData(demo, session, widget).valor
    const alert: NewAlert = { nombre: asText(form.nombre), condicion: { widget: widget.id, cuando, valor }, canales }
    automationsOf(session.organization, demo).alerts.push(alert)
    return c.json<CreatedAlert>({
      llega_a: canales.length ? canales : active,
      hoy: { ya_se_cumple: now != null && (cuando === 'mayor' ? now > valor : now < valor) },
    })
  })

  demo.api.post('/reports', async (c) => {
    const session = requirePermission(c.var.session, 'automatizar')
    const form = await parseBody(c)
    const report = parseReport(form, findSection(demo, session.organization, form.seccion), activeChannels(session))
    channelsOf(session.organization, demo).informes.push(report)
    return c.json({ id: report.id })
  })
}
