import { nextId } from '../../../company/trade/newRecords.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseEditForm } from '../../../routes/parseEditForm.ts'
import { designsOf, findDesign, needsApproval, renderDesignPreview } from '../designs.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'

export default function addInvoiceDesignRoutes(demo: Demo) {
  demo.api.post('/invoicing/designs', async (c) => {
    const { company } = invoicingContext(demo, c)
    const { body, text, required } = await parseEditForm(c)
    const fields = {
      name: required('name', 'el nombre'),
      color: text('color'),
      footer: text('footer'),
      logo: text('logo') || undefined,
    }
    if (!/^#[\da-f]{6}$/i.test(fields.color)) rejectRequest(400, 'El color no es válido.')
    if (fields.logo && !/^data:image\/(png;base64,iVBOR|jpeg;base64,\/9j\/)/.test(fields.logo)) {
      rejectRequest(400, 'El logo tiene que ser una imagen PNG o JPEG.')
    }
    if (body.id) {
      const stored = findDesign(company, body.id)
      return c.json(Object.assign(stored, fields, { revision: stored.revision + 1 }))
    }
    const all = designsOf(company.organization, demo)
    all.push({ id: nextId('dis', all), ...fields, revision: 1 })
    return c.json(all.at(-1))
  })

  demo.api.get('/invoicing/designs/:id/preview', (c) => {
    const { company } = invoicingContext(demo, c, 'exportar')
    const pdf = renderDesignPreview(company, findDesign(company, c.req.param('id')))
    return c.body(new Uint8Array(pdf), 200, { 'content-type': 'application/pdf' })
  })

  demo.api.post('/invoicing/designs/:id/approve', async (c) => {
    const design = findDesign(invoicingContext(demo, c, 'editar_tablero').company, c.req.param('id'))
    const { body } = await parseEditForm(c)
    requireConfirmation(body)
    if (!needsApproval(design)) rejectRequest(409, 'Ese diseño no necesita aprobación.')
    if (body.revision !== design.revision) rejectRequest(409, 'El formato cambió. Revisalo de nuevo antes de usarlo.')
    return c.json(Object.assign(design, { approved: true }))
  })
}
