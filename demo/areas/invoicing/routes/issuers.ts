import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { pause } from '../../../routes/timers.ts'
import { platformIn } from '../issuers/access.ts'
import { checkedCuit, registerIssuer, saveIssuer } from '../issuers/issuers.ts'
import { checkedMode, previewIdOf, previewOf, representedCompanies } from '../issuers/registry.ts'
import { checkConfirmed } from '../mailInput.ts'
import { officeOf } from '../office.ts'
import { issuerView } from '../views.ts'

const DISCOVERY_MS = 1500

export default function issuers(demo: Demo) {
  demo.api.post('/invoicing/company/discover', async (c) => {
    officeOf(demo, c, 'conexiones')
    const mode = checkedMode((await parseBody(c)).mode)
    await pause(demo, DISCOVERY_MS)
    return c.json({ empresas: representedCompanies(demo, mode, platformIn(demo, mode).certificateCuit) })
  })

  demo.api.post('/invoicing/company/lookup', async (c) => {
    officeOf(demo, c, 'conexiones')
    const sent = await parseBody(c)
    const mode = checkedMode(sent.mode)
    if (!platformIn(demo, mode).available)
      rejectRequest(409, 'Falta la autorización fiscal de BRIVOK para este entorno.')
    return c.json(previewOf(demo, checkedCuit(sent.cuit), mode))
  })

  demo.api.post('/invoicing/company/register', async (c) => {
    const office = officeOf(demo, c, 'conexiones', 'editar_datos')
    const sent = await parseBody(c)
    checkConfirmed(sent)
    if (sent.previewId && sent.previewId !== previewIdOf(checkedCuit(sent.cuit), checkedMode(sent.mode))) {
      rejectRequest(409, 'Esos datos se consultaron para otro CUIT o entorno. Consultalos de nuevo.')
    }
    return c.json({ issuer: issuerView(registerIssuer(office, sent)) })
  })

  demo.api.post('/invoicing/issuers', async (c) => {
    const office = officeOf(demo, c, 'conexiones', 'editar_datos')
    return c.json(issuerView(saveIssuer(office, await parseBody(c))))
  })
}
