import type { ArcaConnectionState, CertificateRequest } from '#core/api/invoicing/issuerRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { pause } from '../../../routes/timers.ts'
import { systemSession } from '../../accounts/users.ts'
import { accessOf, checkPem, loadCertificate, platformCuitsOf, platformIn, verify } from '../issuers/access.ts'
import { checkedCuit } from '../issuers/issuers.ts'
import { checkedMode } from '../issuers/registry.ts'
import { officeOf } from '../office.ts'
import { issuerView } from '../views.ts'

const CHECK_MS = 1200

export default function arcaAccess(demo: Demo) {
  function named(c: DemoContext) {
    const issuer = officeOf(demo, c, 'conexiones').issuer(c.req.param('id'))
    return { issuer, access: accessOf(issuer, demo) }
  }

  demo.api.get('/invoicing/arca/platform', (c) => {
    officeOf(demo, c)
    return c.json(platformIn(demo, checkedMode(c.req.query('mode'))))
  })

  demo.api.put('/invoicing/arca/platform', async (c) => {
    systemSession(c)
    const sent = await parseBody(c)
    const mode = checkedMode(sent.mode)
    checkPem(sent, true)
    platformCuitsOf(demo, demo)[mode] = checkedCuit(sent.certificateCuit)
    return c.json(platformIn(demo, mode))
  })

  demo.api.get('/invoicing/issuers/:id/connection', (c) => {
    const { issuer, access } = named(c)
    const { certificate, verification, requestCuit } = access
    const provider = platformIn(demo, issuer.mode)
    return c.json<ArcaConnectionState>({ provider, certificate, verification, hasRequest: Boolean(requestCuit) })
  })

  demo.api.post('/invoicing/issuers/:id/certificate-request', async (c) => {
    const { issuer, access } = named(c)
    const certificateCuit = checkedCuit((await parseBody(c)).certificateCuit)
    access.requestCuit = certificateCuit
    const subject = Buffer.from(`Demostración, CUIT ${certificateCuit}`).toString('base64')
    const request = `-----BEGIN CERTIFICATE REQUEST-----\n${subject}\n-----END CERTIFICATE REQUEST-----\n`
    return c.json<CertificateRequest>({ request, certificateCuit, mode: issuer.mode })
  })

  demo.api.post('/invoicing/issuers/:id/certificate', async (c) => {
    const { issuer, access } = named(c)
    checkPem(await parseBody(c), false)
    const cuit =
      access.requestCuit ??
      rejectRequest(409, 'Descargá primero la solicitud, o cargá el certificado con su clave privada.')
    loadCertificate(demo, issuer, cuit)
    return c.json({ ok: true })
  })

  demo.api.put('/invoicing/issuers/:id/credentials', async (c) => {
    const { issuer } = named(c)
    const sent = await parseBody(c)
    checkPem(sent, true)
    loadCertificate(demo, issuer, checkedCuit(sent.certificateCuit))
    return c.json({ ok: true })
  })

  demo.api.post('/invoicing/issuers/:id/check', async (c) => {
    const { issuer, access } = named(c)
    await pause(demo, CHECK_MS)
    const delegates = issuerView(issuer).connectionType === 'delegation'
    if (!(delegates ? platformIn(demo, issuer.mode).available : access.certificate)) {
      rejectRequest(409, 'Todavía no hay un certificado con el que entrar a ARCA.')
    }
    verify(demo, issuer)
    return c.json(access.verification)
  })
}
