import { REGIONS, regionByCode } from '#locale/regions.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { parseTextFields, requireAdminSession } from './users.ts'

export function addWorkspaceRoutes(demo: Demo) {
  demo.api.put('/auth/espacio', async (c) => {
    const { organization } = requireAdminSession(c)
    const { nombre, cuenta } = await parseTextFields(c, 'nombre', 'cuenta')
    const name = nombre.trim()
    if (!name || name.length > 80) rejectRequest(400, 'Escribí un nombre de hasta 80 caracteres.')
    Object.assign(organization, { name, personal: cuenta === 'personal' })
    return c.json({ ok: true })
  })

  demo.api.get('/auth/region', (c) =>
    c.json({ actual: regionByCode(c.var.session.organization.country), paises: REGIONS }),
  )

  demo.api.put('/auth/region', async (c) => {
    const { organization } = requireAdminSession(c)
    const { pais } = await parseTextFields(c, 'pais')
    const actual = regionByCode(pais)
    if (actual.codigo !== pais) rejectRequest(400, 'Todavía no trabajamos en ese país.')
    organization.country = pais
    return c.json({ actual })
  })
}
