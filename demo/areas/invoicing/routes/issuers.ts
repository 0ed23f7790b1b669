import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { pause } from '../../../routes/timers.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { platformAuthorization } from '../issuers/access.ts'
import { parseCuit, registerIssuer, saveIssuer } from '../issuers/issuers.ts'
import { companyPreview, parseIssuerMode, previewIdOf, representedCompanies } from '../issuers/registry.ts'
import { requireConfirmation } from '../mailInput.ts'
import { issuerView } from '../views.ts'

const DISCOVERY_MS = 1500

export default function addIssuerRoutes(demo: Demo) {
  demo.api.post('/invoicing/company/discover', async (c) => {
    invoicingContext(demo, c, 'conexiones')
    const mode = parseIssuerMode((await parseBody(c)).mode)
    await pause(demo, DISCOVERY_MS)
    return c.json({ empresas: representedCompanies(demo, mode, platformAuthorization(demo, mode).certificateCuit) })
  })

  demo.api.post('/invoicing/company/lookup', async (c) => {
    invoicingContext(demo, c, 'conexiones')
    const sent = await parseBody(c)
    const mode = parseIssuerMode(sent.mode)
    if (!platformAuthorization(demo, mode).available)
      rejectRequest(409, 'Falta la autorización fiscal de BRIVOK para este entorno.')
    return c.json(companyPreview(demo, parseCuit(sent.cuit), mode))
  })

  demo.api.post('/invoicing/company/register', async (c) => {
    const context = invoicingContext(demo, c, 'conexiones', 'editar_datos')
    const sent = await parseBody(c)
    requireConfirmation(sent)
    if (sent.previewId && sent.previewId !== previewIdOf(parseCuit(sent.cuit), parseIssuerMode(sent.mode))) {
      rejectRequest(409, 'Esos datos se consultaron para otro CUIT o entorno. Consultalos de nuevo.')
    }
    return c.json({ issuer: issuerView(registerIssuer(context, sent)) })
  })

  demo.api.post('/invoicing/issuers', async (c) => {
    const context = invoicingContext(demo, c, 'conexiones', 'editar_datos')
    return c.json(issuerView(saveIssuer(context, await parseBody(c))))
  })
}
