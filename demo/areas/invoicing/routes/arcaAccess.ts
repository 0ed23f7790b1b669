import type { ArcaConnectionState, CertificateRequest } from '#core/api/invoicing/issuerRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { pause } from '../../../routes/timers.ts'
import { requireSystemAdminSession } from '../../accounts/users.ts'
import { invoicingContext } from '../invoicingContext.ts'
import {
  arcaAccessOf,
  platformAuthorization,
  platformCuitsOf,
  requirePem,
  storeCertificate,
  verifyArcaAccess,
} from '../issuers/access.ts'
import { parseCuit } from '../issuers/issuers.ts'
import { parseIssuerMode } from '../issuers/registry.ts'
import { issuerView } from '../views.ts'

const CHECK_MS = 1200

export default function addArcaAccessRoutes(demo: Demo) {
  function requestedIssuer(c: DemoContext) {
    const issuer = invoicingContext(demo, c, 'conexiones').issuer(c.req.param('id'))
    return { issuer, access: arcaAccessOf(issuer, demo) }
  }

  demo.api.get('/invoicing/arca/platform', (c) => {
    invoicingContext(demo, c)
    return c.json(platformAuthorization(demo, parseIssuerMode(c.req.query('mode'))))
  })

  demo.api.put('/invoicing/arca/platform', async (c) => {
    requireSystemAdminSession(c)
    const sent = await parseBody(c)
    const mode = parseIssuerMode(sent.mode)
    requirePem(sent, true)
    platformCuitsOf(demo, demo)[mode] = parseCuit(sent.certificateCuit)
    return c.json(platformAuthorization(demo, mode))
  })

  demo.api.get('/invoicing/issuers/:id/connection', (c) => {
    const { issuer, access } = requestedIssuer(c)
    const { certificate, verification, requestCuit } = access
    const provider = platformAuthorization(demo, issuer.mode)
    return c.json<ArcaConnectionState>({ provider, certificate, verification, hasRequest: Boolean(requestCuit) })
  })

  demo.api.post('/invoicing/issuers/:id/certificate-request', async (c) => {
    const { issuer, access } = requestedIssuer(c)
    const certificateCuit = parseCuit((await parseBody(c)).certificateCuit)
    access.requestCuit = certificateCuit
    const subject = Buffer.from(`Demostración, CUIT ${certificateCuit}`).toString('base64')
    const request = `-----BEGIN CERTIFICATE REQUEST-----\n${subject}\n-----END CERTIFICATE REQUEST-----\n`
    return c.json<CertificateRequest>({ request, certificateCuit, mode: issuer.mode })
  })

  demo.api.post('/invoicing/issuers/:id/certificate', async (c) => {
    const { issuer, access } = requestedIssuer(c)
    requirePem(await parseBody(c), false)
    const cuit =
      access.requestCuit ??
      rejectRequest(409, 'Descargá primero la solicitud, o cargá el certificado con su clave privada.')
    storeCertificate(demo, issuer, cuit)
    return c.json({ ok: true })
  })

  demo.api.put('/invoicing/issuers/:id/credentials', async (c) => {
    const { issuer } = requestedIssuer(c)
    const sent = await parseBody(c)
    requirePem(sent, true)
    storeCertificate(demo, issuer, parseCuit(sent.certificateCuit))
    return c.json({ ok: true })
  })

  demo.api.post('/invoicing/issuers/:id/check', async (c) => {
    const { issuer, access } = requestedIssuer(c)
    await pause(demo, CHECK_MS)
    const delegates = issuerView(issuer).connectionType === 'delegation'
    if (!(delegates ? platformAuthorization(demo, issuer.mode).available : access.certificate)) {
      rejectRequest(409, 'Todavía no hay un certificado con el que entrar a ARCA.')
    }
    verifyArcaAccess(demo, issuer)
    return c.json(access.verification)
  })
}
