// The signature and the mail templates.
import { randomUUID } from 'node:crypto'
import { asText } from '#base/values.ts'
import type { MailTemplate } from '#core/api/outgoingMailRecords.ts'
import type { Organization, User } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../../demo.ts'
import { parseBody } from '../../routes/requestValues.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { requireMailData } from './mailData.ts'

/** A template of the company has no `owner`. */
type StoredTemplate = { template: MailTemplate; owner?: User }

const SAMPLES = [
  {
    id: 'envio',
    name: 'Envío de factura',
    subject: '',
    body: 'Hola, va adjunto el comprobante de este mes.\n\nCualquier duda, escribinos.',
  },
  {
    id: 'cobro',
    name: 'Recordatorio de cobro',
    subject: 'Recordatorio de vencimiento',
    body: 'Hola, les recordamos que tienen una factura vencida.\n\nSi ya la pagaron, ¿nos mandan el comprobante?',
  },
]

/**
 * Kept per organization, so its users share one map, keyed by template id. The owner of an entry
 * decides who sees it.
 */
const templatesOf = statePerOwner(
  ({ sample }: Organization) =>
    new Map<unknown, StoredTemplate>(
      sample ? SAMPLES.map((sample) => [sample.id, { template: { ...sample, scope: 'org' } }]) : [],
    ),
)

/** Returns the most frequent last paragraph, if at least two mails end with it. */
function findCommonLastParagraph(bodies: string[]): string {
  // Dropping the first paragraph keeps a mail of a single paragraph from counting as ending with
  // its own text. A mail with the paragraphs Hola, Va and Saludos is grouped under Saludos.
  const endings = Map.groupBy(bodies, (body) => body.split('\n\n').slice(1).at(-1) ?? '')
  // The largest group comes first, and a tie keeps the order in which the endings appeared. An
  // ending found in one mail alone could be ordinary text, so the next line asks for more than
  // one.
  const [commonest] = [...endings].sort(([, one], [, other]) => other.length - one.length)
  return commonest && commonest[1].length > 1 ? commonest[0] : ''
}

export function addMailTemplateRoutes(demo: Demo) {
  // Returns the shelf, for changes, next to the templates this user may see. The search covers
  // just the visible ones, so another user's private template is answered like one that does not
  // exist.
  function requireTemplates(c: DemoContext) {
    const { user, organization } = requirePermission(c.var.session, 'enviar_correos')
    const shelf = templatesOf(organization, demo)
    // The default makes a template without an owner count as the user's own, which lets the
    // company's templates pass. Owners are compared by object identity.
    const visible = [...shelf.values()].filter(({ owner = user }) => owner === user).map(({ template }) => template)
    const find = (id: unknown) =>
      visible.find((template) => template.id === id) ?? rejectRequest(404, 'Esa plantilla ya no existe.')
    return { user, shelf, visible, find }
  }

  demo.api.get('/outgoing-mail/signature', (c) => c.json(requireMailData(demo, c).signature))

  demo.api.put('/outgoing-mail/signature', async (c) => {
    const desk = requireMailData(demo, c)
    const { text, autoAppend } = await parseBody(c)
    // Anything but the boolean true, even the text 'true', turns the automatic signature off.
    desk.signature = { text: asText(text), autoAppend: autoAppend === true }
    return c.json(desk.signature)
  })

  demo.api.post('/outgoing-mail/signature/detect', (c) => {
    const { mailboxes, drafts } = requireMailData(demo, c)
    if (!mailboxes.size) rejectRequest(409, 'Conectá una cuenta para que podamos leer tus enviados.')
    // Only mails in the state 'sent' are read. The text found is returned as a proposal, and the
    // stored signature is not changed here.
    const bodies = drafts.filter(({ state }) => state === 'sent').map(({ body }) => body)
    const text = findCommonLastParagraph(bodies)
    return c.json({ found: Boolean(text), text, samples: bodies.length })
  })

  demo.api.get('/outgoing-mail/templates', (c) => c.json(requireTemplates(c).visible))

  demo.api.post('/outgoing-mail/templates', async (c) => {
    const sent = await parseBody(c)
    const { user, shelf, find } = requireTemplates(c)
    // Looking up a given id first means that a save can replace a visible template, but can't
    // create one under an id chosen by the client.
    const template = {
      id: sent.id ? find(sent.id).id : randomUUID(),
      name: asText(sent.name).trim() || rejectRequest(400, 'Ponele un nombre a la plantilla.'),
      subject: asText(sent.subject).trim(),
      body: asText(sent.body).trim() || rejectRequest(400, 'Escribí el texto de la plantilla.'),
      scope: sent.scope === 'org' ? 'org' : 'user',
    }
    // Replaces the whole entry. Saving with the scope 'org' leaves it without an owner and so
    // shares it, while any other scope makes it private to the user who saves.
    shelf.set(template.id, { template, owner: template.scope === 'org' ? undefined : user })
    return c.json(template)
  })

  demo.api.delete('/outgoing-mail/templates/:id', (c) => {
    const { shelf, find } = requireTemplates(c)
    shelf.delete(find(c.req.param('id')).id)
    return c.json({ ok: true })
  })
}
