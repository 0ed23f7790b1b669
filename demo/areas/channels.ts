/*
 * Serves the settings of an organization's notification channels and scheduled reports, for admins
 * only. Each request fetches the organization's state again and edits its lists and objects in
 * place, which is how a change reaches the next request. Forms are checked by `parseChannel`, and
 * test messages and report runs go through the delivery functions, which record an outcome.
 */
import { randomBytes } from 'node:crypto'
import type { ChannelsOverview } from '#core/api/channelRecords.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { pause } from '../routes/timers.ts'
import { requireAdminSession } from './accounts/users.ts'
import { channelsOf, recordDelivery, sendReport } from './channels/deliveries.ts'
import { missingChatSetup, parseChannel } from './channels/parseChannel.ts'

/**
 * The keys are the values that a channel stores in `eventos`; the texts are their labels for the
 * client.
 */
const EVENTS = {
  cobros: 'Cobros con errores',
  caja: 'La caja no va a alcanzar',
  conexiones: 'Conexiones con problemas',
  documentos: 'Documentos con problemas',
  resumen: 'Resumen diario',
}

const findItem = <Item extends { id: Id }>(list: Item[], id: unknown) =>
  list.find((item) => item.id === id) ?? rejectRequest(404, 'Ya no existe: alguien lo borró.')

export default function addChannelRoutes(demo: Demo) {
  // Checks for an admin session on each call, so a handler that gets its data here needs no check
  // of its own.
  const channelsFor = (c: DemoContext) => channelsOf(requireAdminSession(c).organization, demo)
  const requestedChannel = (c: DemoContext) => findItem(channelsFor(c).canales, c.req.param('id'))
  // Lives as long as the app and is not part of the channels' state, so a new app creates new
  // secrets.
  const signingSecrets = new Map<string, string>()

  // Serves both channels and reports. `borrar` wins over `activo`, and a body with neither is
  // rejected before anything changes.
  async function pauseOrDelete(c: DemoContext, list: Array<{ id: Id; activo: boolean }>) {
    const { activo, borrar } = await parseBody(c)
    const item = findItem(list, c.req.param('id'))
    // Removes the item from the stored array itself. A filtered copy would leave the state as it
    // was.
    if (borrar === true) list.splice(list.indexOf(item), 1)
    else item.activo = typeof activo === 'boolean' ? activo : rejectRequest(400, 'No entendimos el cambio.')
    return c.json({ ok: true })
  }

  demo.api.get('/channels', (c) => {
    // Drops the simulated `fault`, which is internal, from the answer.
    const canales = channelsFor(c).canales.map(({ fault: _, ...channel }) => {
      // Undefined hides the chat altogether, while an empty text means that it is ready. A plain
      // truth test would confuse the two.
      const falta = missingChatSetup(channel)
      const url = new URL(`/api/channels/${channel.id}/chat`, c.req.url).href
      return { ...channel, chat: falta === undefined ? undefined : { url, falta } }
    })
    return c.json<ChannelsOverview>({ ...channelsFor(c), canales, eventos: EVENTS })
  })
  demo.api.post('/channels', async (c) => {
    const { canales } = channelsFor(c)
    const form = await parseBody(c)
    // An unknown id ends in a 404 and does not create a channel.
    const before = form.id ? findItem(canales, form.id) : undefined
    // Runs before the state is touched, so a rejected form changes nothing. Its result carries
    // undefined for cleared fields, and assigning those over the stored channel is what removes
    // the old values.
    const channel = parseChannel(form, before)
    if (before) Object.assign(before, channel)
    else canales.push(channel)
    return c.json({ id: channel.id })
  })
  demo.api.patch('/channels/:id', (c) => pauseOrDelete(c, channelsFor(c).canales))
  demo.api.post('/channels/:id/test', async (c) => {
    const { nombre } = requestedChannel(c)
    await pause(demo, 600)
    // A failed delivery is a normal answer with `ok` false and the error text, not an HTTP error.
    const error = recordDelivery(channelsFor(c), nombre, 'Mensaje de prueba', demo.now())
    return c.json({ ok: !error, error })
  })
  demo.api.get('/channels/:id/secreto', (c) => {
    const { id, tipo } = requestedChannel(c)
    if (tipo !== 'webhook') rejectRequest(400, 'Solo un webhook tiene un secreto de firma.')
    // Sample channels have the same ids in every organization, so the id alone would make
    // organizations share a secret.
    const key = `${c.var.session.organization.id}/${id}`
    // Created at the first request and repeated afterwards, so that reading it again does not
    // invalidate a receiver's copy.
    if (!signingSecrets.has(key)) signingSecrets.set(key, randomBytes(24).toString('hex'))
    return c.json({ secreto: signingSecrets.get(key) })
  })
  demo.api.post('/channels/:id/comando-discord', (c) => {
    const channel = requestedChannel(c)
    // Only an empty text means complete. Undefined, for a chat that nobody started to set up, is
    // turned down as well.
    if (channel.tipo !== 'discord' || missingChatSetup(channel) !== '')
      rejectRequest(400, 'Antes completá los datos de la aplicación de Discord.')
    return c.json({ ok: true })
  })

  demo.api.patch('/reports/:id', (c) => pauseOrDelete(c, channelsFor(c).informes))
  demo.api.post('/reports/:id/run', async (c) => {
    const report = findItem(channelsFor(c).informes, c.req.param('id'))
    await pause(demo, 1200)
    sendReport(channelsFor(c), report, demo.now())
    return c.json({ id: report.id })
  })
}
