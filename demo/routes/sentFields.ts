import { asText } from '#base/values.ts'
import { type DemoContext, refuse } from '../demo.ts'
import { requirePermission } from './requirePermission.ts'
import { sentBody } from './sentValues.ts'

/** Returns the form that a user with edit permission has sent. */
export async function sentFields(c: DemoContext) {
  requirePermission(c.var.session, 'editar_datos')
  const body = await sentBody(c)
  const text = (field: string) => asText(body[field]).trim()
  return {
    body,
    text,
    required: (field: string, what: string) => text(field) || refuse(400, `Falta ${what}.`),
    currency: () =>
      ['ARS', 'USD'].find((code) => code === body.moneda) ?? refuse(400, 'La moneda tiene que ser ARS o USD.'),
  }
}
