import { nextId } from '../../../company/trade/newRecords.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseEditForm } from '../../../routes/parseEditForm.ts'
import { designPreview, designsOf, findDesign, isPrepared } from '../designs.ts'
import { checkConfirmed } from '../mailInput.ts'
import { officeOf } from '../office.ts'

export default function designs(demo: Demo) {
  demo.api.post('/invoicing/designs', async (c) => {
    const { company } = officeOf(demo, c)
    const { body, text, required } = await parseEditForm(c)
    const look = {
      name: required('name', 'el nombre'),
      color: text('color'),
      footer: text('footer'),
      logo: text('logo') || undefined,
    }
    if (!/^#[\da-f]{6}$/i.test(look.color)) rejectRequest(400, 'El color no es válido.')
    if (look.logo && !/^data:image\/(png;base64,iVBOR|jpeg;base64,\/9j\/)/.test(look.logo)) {
      rejectRequest(400, 'El logo tiene que ser una imagen PNG o JPEG.')
    }
    if (body.id) {
      const stored = findDesign(company, body.id)
      return c.json(Object.assign(stored, look, { revision: stored.revision + 1 }))
    }
    const all = designsOf(company.organisation, demo)
    all.push({ id: nextId('dis', all), ...look, revision: 1 })
    return c.json(all.at(-1))
  })

  demo.api.get('/invoicing/designs/:id/preview', (c) => {
    const { company } = officeOf(demo, c, 'exportar')
    const pdf = designPreview(company, findDesign(company, c.req.param('id')))
    return c.body(new Uint8Array(pdf), 200, { 'content-type': 'application/pdf' })
  })

  demo.api.post('/invoicing/designs/:id/approve', async (c) => {
    const design = findDesign(officeOf(demo, c, 'editar_tablero').company, c.req.param('id'))
    const { body } = await parseEditForm(c)
    checkConfirmed(body)
    if (!isPrepared(design)) rejectRequest(409, 'Ese diseño no necesita aprobación.')
    if (body.revision !== design.revision) rejectRequest(409, 'El formato cambió. Revisalo de nuevo antes de usarlo.')
    return c.json(Object.assign(design, { approved: true }))
  })
}
