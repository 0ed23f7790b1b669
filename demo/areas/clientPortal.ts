import { hash, randomBytes, randomUUID } from 'node:crypto'
import { asText } from '#base/values.ts'
import { DAY_MS } from '#locale/calendar.ts'
import { PORTAL_PARTY_LABELS } from '#workspaces/client-portal/labels.ts'
import type { DunningRule, PortalSubmission } from '#workspaces/client-portal/records.ts'
import { companyOf } from '../company/company.ts'
import { nextId } from '../company/trade/newRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody, requireInteger, requireKeyOf, requireOneOf, requirePositiveCents } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import type { Link } from './clientPortal/records.ts'
import { portalOf } from './clientPortal/seed.ts'
import { counterpartyOfLink, publicPortalView, remindersToday } from './clientPortal/views.ts'

const MAX_DAYS = 365
const REVIEWS = { aprobar: 'aprobado', rechazar: 'rechazado' } as const

async function parseForm(c: DemoContext) {
  const body = await parseBody(c)
  return { body, text: (field: string) => asText(body[field]).trim() }
}

const parseDays = (sent: unknown, minimum: number) =>
  requireInteger(sent, minimum, MAX_DAYS, `Los días tienen que ser un número entero entre ${minimum} y ${MAX_DAYS}.`)

export default function addClientPortalRoutes(demo: Demo) {
  const { api, openApi } = demo
  const linksByDigest = new Map<string, Link>()
  const requireViewPermission = (c: DemoContext) => requirePermission(c.var.session, 'ver_facturacion')
  const readablePortal = (c: DemoContext) => portalOf(requireViewPermission(c).organization, demo)
  const editablePortal = (c: DemoContext) =>
    portalOf(requirePermission(requireViewPermission(c), 'editar_datos').organization, demo)

  /** Returns the link of a token. Unknown, revoked and expired tokens all get the same response. */
  function findOpenLink(token: string) {
    const link = linksByDigest.get(hash('sha256', token))
    const isValid = link?.row.activo && Date.parse(link.row.expiraAt) > demo.now()
    return isValid
      ? link
      : rejectRequest(404, 'Este enlace ya no funciona. Pedile uno nuevo a la empresa que te lo mandó.')
  }

  openApi.get('/public/portal/:token', (c) =>
    c.json({ portal: publicPortalView(demo, findOpenLink(c.req.param('token'))) }),
  )

  openApi.post('/public/portal/:token/submit', async (c) => {
    const { body, text } = await parseForm(c)
    const link = findOpenLink(c.req.param('token'))
    const { notices } = portalOf(link.organization, demo)
    const row: PortalSubmission = {
      id: nextId('aviso', notices),
      fecha: demo.today(),
      contraparteNombre: link.row.contraparteNombre,
      tipoEnvio: requireOneOf(
        ['aviso_pago', 'comprobante', 'retencion'],
        body.tipoEnvio,
        'Ese tipo de aviso no existe.',
      ),
      moneda: requireOneOf(['ARS', 'USD'], body.moneda, 'La moneda tiene que ser ARS o USD.'),
      montoCentavos: requirePositiveCents(body.montoCentavos),
      medio: text('medio'),
      referencia: text('referencia'),
      estado: 'pendiente',
    }
    notices.push({ link, row })
    return c.json({ envio: row })
  })

  api.get('/portal/enlaces', (c) =>
    c.json({
      enlaces: readablePortal(c)
        .links.map(({ row }) => row)
        .reverse(),
    }),
  )

  api.post('/portal/enlaces', async (c) => {
    const { links } = editablePortal(c)
    const { body, text } = await parseForm(c)
    const link: Link = {
      row: {
        id: nextId('enlace', links),
        tipo: requireKeyOf(
          PORTAL_PARTY_LABELS,
          body.tipo,
          'Elegí si el portal es para un cliente o para un proveedor.',
        ),
        contraparteNombre: text('contraparteNombre') || rejectRequest(400, 'El nombre es obligatorio.'),
        contraparteCuit: text('contraparteCuit'),
        activo: true,
        expiraAt: demo.timestamp(parseDays(body.diasVigencia, 1) * DAY_MS),
      },
      means: { cbuCobro: text('cbuCobro'), aliasCobro: text('aliasCobro'), linkPagoUrl: text('linkPagoUrl') },
      organization: c.var.session.organization,
      isVisible: scopeOf(demo, c.var.session).matches,
    }
    const token = randomBytes(24).toString('base64url')
    counterpartyOfLink(companyOf(link.organization, demo).trade, link)
    links.push(link)
    linksByDigest.set(hash('sha256', token), link)
    return c.json({ enlace: link.row, rutaPublica: `/portal/${token}` })
  })

  api.post('/portal/enlaces/:id/revocar', (c) => {
    const { row } =
      editablePortal(c).links.find(({ row }) => row.id === c.req.param('id')) ??
      rejectRequest(404, 'No encontramos ese enlace.')
    row.activo = false
    return c.json({ enlace: row })
  })

  api.get('/portal/envios', (c) =>
    c.json({
      envios: readablePortal(c)
        .notices.map(({ row }) => row)
        .reverse(),
    }),
  )

  api.post('/portal/envios/:id/revisar', async (c) => {
    const { row } =
      editablePortal(c).notices.find(({ row }) => row.id === c.req.param('id')) ??
      rejectRequest(404, 'No encontramos ese aviso.')
    const { body } = await parseForm(c)
    if (row.estado !== 'pendiente') rejectRequest(409, 'Ese aviso ya fue revisado.')
    row.estado = REVIEWS[requireKeyOf(REVIEWS, body.accion, 'Un aviso se aprueba o se rechaza.')]
    return c.json({ envio: row })
  })

  api.get('/portal/dunning', (c) =>
    c.json({ reglas: readablePortal(c).stages.toSorted((a, b) => a.diasOffset - b.diasOffset) }),
  )

  api.get('/portal/dunning/evaluar', (c) =>
    c.json({ pendientes: remindersToday(scopeOf(demo, requireViewPermission(c))) }),
  )

  api.post('/portal/dunning', async (c) => {
    const { stages } = editablePortal(c)
    const { body, text } = await parseForm(c)
    const regla: DunningRule = {
      id: randomUUID(),
      nombre: text('nombre') || rejectRequest(400, 'El nombre de la etapa es obligatorio.'),
      diasOffset: parseDays(body.diasOffset, -MAX_DAYS),
      canal: requireOneOf(['whatsapp', 'correo'], body.canal, 'Elegí WhatsApp o correo.'),
      plantilla: text('plantilla') || rejectRequest(400, 'La plantilla del mensaje es obligatoria.'),
      activa: true,
    }
    stages.push(regla)
    return c.json({ regla })
  })

  api.delete('/portal/dunning/:id', (c) => {
    const { stages } = editablePortal(c)
    const index = stages.findIndex(({ id }) => id === c.req.param('id'))
    if (index < 0) rejectRequest(404, 'No encontramos esa regla.')
    stages.splice(index, 1)
    return c.json({ ok: true })
  })
}
