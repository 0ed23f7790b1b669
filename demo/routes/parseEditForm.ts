import { asText } from '#base/values.ts'
import { type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from './requestValues.ts'
import { requirePermission } from './requirePermission.ts'

/**
 * Returns functions that read the fields of the sent form. Responds with an error if the user has no permission to
 * edit.
 */
export async function parseEditForm(c: DemoContext) {
  requirePermission(c.var.session, 'editar_datos')
  const body = await parseBody(c)
  const text = (field: string) => asText(body[field]).trim()
  return {
    body,
    text,
    required: (field: string, what: string) => text(field) || rejectRequest(400, `Falta ${what}.`),
    currency: () =>
      ['ARS', 'USD'].find((code) => code === body.moneda) ?? rejectRequest(400, 'La moneda tiene que ser ARS o USD.'),
  }
}
