// Adding, changing and removing the access to a platform, and managing its reader.
import { randomUUID } from 'node:crypto'
import { asList, asText } from '#base/values.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { MAIN_ACCOUNT, platformAccessOf, requireCompleteFields, waitingConnectionsOf } from './connections/accesses.ts'
import { findReader, readerCode, readersOf } from './connections/readers.ts'
import { connectionRequestsOf, setCredentialsEntered } from './connections/records.ts'
import { reasonNotToRun, startJob } from './jobs.ts'
import { platformsOf } from './platforms.ts'

/**
 * Takes a bare lowercase host name with at least one dot and a last part of two or more letters.
 * `empresas.tubanco.com.ar` passes; a scheme, a port, a path or `localhost` fails.
 */
const HOST = /^([a-z0-9-]+\.)+[a-z]{2,}$/

/**
 * Changes the list in place, because callers pass lists that belong to the organization's state.
 * An undefined or absent item is ignored; without the `includes` check, `indexOf` would give -1
 * and `splice` would drop the last item.
 */
function removeFrom<Item>(list: Item[], item: Item | undefined) {
  if (item && list.includes(item)) list.splice(list.indexOf(item), 1)
}

export default function addPlatformAccessRoutes(demo: Demo) {
  /** Returns the platform in the address: one that is offered, that waits for its reader, or that a user requested. */
  function requestedPlatform(c: DemoContext) {
    const { organization } = requirePermission(c.var.session, 'conexiones')
    const code = c.req.param('platform') ?? ''
    const offered = platformsOf(organization, demo).find(({ platform }) => platform === code)
    const waiting = waitingConnectionsOf(organization, demo).find(({ platform }) => platform === code)
    const request = connectionRequestsOf(organization, demo).find(({ plataforma }) => plataforma === code)
    // The catalogue wins over a waiting connection, and that over a user's request. An empty
    // `credentials` list still counts as found, so a platform without fields to fill in does not
    // end in the 404.
    const fields =
      (offered ?? waiting)?.credentials ??
      request?.campos ??
      rejectRequest(404, 'No encontramos ese banco, tarjeta o plataforma.')
    return {
      organization,
      code,
      offered,
      waiting,
      fields,
      access: platformAccessOf(demo, organization, code),
      // Keeps two records in step: the flag on the offered platform, if there is one, and the mark
      // on the requests for the same code.
      setConnected(connected: boolean) {
        if (offered) offered.conectada = connected
        setCredentialsEntered(demo, organization, connected, ({ plataforma }) => plataforma === code)
      },
      fetchIfReady() {
        if (!reasonNotToRun(demo, organization, code)) startJob(demo, organization, code)
      },
    }
  }

  demo.api.get('/connections/waiting', (c) => c.json(waitingConnectionsOf(c.var.session.organization, demo)))
  // The names of the accounts are not secret, and users who fetch data choose among them.
  demo.api.get('/connections/:platform/accounts', (c) =>
    c.json(platformAccessOf(demo, c.var.session.organization, c.req.param('platform')).accounts),
  )

  // Creates an account or updates an existing one. `requireCompleteFields` runs only for a new
  // account, so a rename can come without values.
  demo.api.put('/connections/:platform', async (c) => {
    const { access, fields, setConnected, fetchIfReady } = requestedPlatform(c)
    const values = await parseBody(c)
    const key = c.req.query('cuenta') ?? MAIN_ACCOUNT.cuenta
    const name = c.req.query('nombre')?.trim()
    let account = access.accounts.find(({ cuenta }) => cuenta === key)
    if (!account) {
      // Two keys may create an account: `nueva` and the main one. Another unknown key belongs to
      // an account that is gone.
      if (key !== 'nueva' && key !== MAIN_ACCOUNT.cuenta) rejectRequest(404, 'Esa cuenta ya no existe.')
      if (key === 'nueva' && !name) rejectRequest(400, 'Ponele un nombre a la cuenta.')
      requireCompleteFields(fields, values)
      // The first account takes the main key even if the request said `nueva`; later ones get a
      // random key. The spread makes a copy, so naming the account does not alter `MAIN_ACCOUNT`.
      account = { ...MAIN_ACCOUNT, ...(access.accounts.length > 0 && { cuenta: randomUUID() }) }
      access.accounts.push(account)
    }
    if (name) account.nombre = name
    setConnected(true)
    // A request that only renames the account has no values and starts no fetch.
    if (Object.keys(values).length) fetchIfReady()
    return c.json({ cuenta: account.cuenta })
  })

  demo.api.delete('/connections/:platform', (c) => {
    const { organization, access, waiting, setConnected } = requestedPlatform(c)
    const key = c.req.query('cuenta') ?? MAIN_ACCOUNT.cuenta
    removeFrom(
      access.accounts,
      access.accounts.find(({ cuenta }) => cuenta === key) ?? rejectRequest(404, 'Esa cuenta ya no existe.'),
    )
    const [first] = access.accounts
    // Requests without `cuenta` mean the main account, so the first one left takes over that key.
    // After removing the main one of three, the second becomes the main one.
    if (first) first.cuenta = MAIN_ACCOUNT.cuenta
    else {
      // With the last account gone, the platform counts as disconnected, its sites need confirming
      // again, and it leaves the waiting list.
      access.confirmados = false
      setConnected(false)
      removeFrom(waitingConnectionsOf(organization, demo), waiting)
    }
    return c.json({ ok: true })
  })

  demo.api.get('/connections/:platform/sites', (c) => {
    const { sitios, confirmados } = requestedPlatform(c).access
    return c.json({ sitios, confirmados })
  })

  demo.api.put('/connections/:platform/sites', async (c) => {
    const { access, fetchIfReady } = requestedPlatform(c)
    // Lowercasing comes before the `Set`, so `Banco.com` and `banco.com` end up as one site.
    const sitios = [...new Set(asList((await parseBody(c)).sitios).map((site) => asText(site).toLowerCase()))]
    // `every` is true for an empty list, hence the separate length check.
    if (!sitios.length || !sitios.every((site) => HOST.test(site)))
      rejectRequest(400, 'Escribí solo el nombre del sitio, como empresas.tubanco.com.ar.')
    // Read before `Object.assign` overwrites the flag.
    const wasConfirmed = access.confirmados
    // The sites are confirmed when the list sent equals the saved one, order included. The
    // comparison runs before the assignment, so `access.sitios` is still the old list. Sending a
    // changed list saves it unconfirmed; sending it again confirms it.
    Object.assign(access, { sitios, confirmados: String(sitios) === String(access.sitios) })
    if (!wasConfirmed) fetchIfReady()
    return c.json({ ok: true })
  })

  demo.api.get('/scrapers', (c) => c.json(readersOf(c.var.session.organization, demo)))
  demo.api.patch('/scrapers/:platform', async (c) => {
    // The role is checked on top of the permission that `requestedPlatform` requires.
    if (c.var.session.user.role !== 'admin') rejectRequest(403, 'Solo un administrador puede cambiar esta conexión.')
    const { organization, code, offered } = requestedPlatform(c)
    const reader = findReader(demo, organization, code) ?? rejectRequest(404, 'Esa conexión ya no existe.')
    const change = await parseBody(c)
    if (typeof change.activo === 'boolean') reader.activo = change.activo
    if (change.volver_version_anterior) {
      // Versions start at 1, so there is nothing to go back to from there.
      if (reader.version === 1) rejectRequest(409, 'No hay una versión anterior.')
      reader.version -= 1
      reader.codigo = readerCode(reader.version)
    }
    // The reader and its platform go together. `offered` may be undefined, which `removeFrom`
    // ignores.
    if (change.borrar) {
      removeFrom(readersOf(organization, demo), reader)
      removeFrom(platformsOf(organization, demo), offered)
    }
    return c.json({ ok: true })
  })
}
