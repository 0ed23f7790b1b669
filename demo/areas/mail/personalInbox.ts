/*
 * Simulates a personal inbox that a user opens with two requests for an address and then reads
 * page by page. Only the inbox status is stored per user. The messages are built anew on each
 * request from the company's suppliers and first four customers, so an id or page cursor holds as
 * long as those lists keep their order.
 */
import type { PersonalInboxStatus, PersonalMailPage } from '#core/api/channels.ts'
import type { User } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../../demo.ts'
import { parseBody } from '../../routes/requestValues.ts'
import { serviceMailOf } from '../administration/serviceMail.ts'

const PAGE_SIZE = 8

const NOTES = [
  ['Nueva lista de precios', 'Desde el lunes rige la nueva lista. Los pedidos ya confirmados mantienen su precio.'],
  ['Entrega del jueves', 'El camión llega entre las 9 y las 11.\nPor favor dejen libre el portón.'],
  ['', 'Reenvío lo que pedimos por teléfono: <b>40 cajas</b> de rollos y 12 bidones.'],
  ['Aviso de pago', 'Hoy transferimos el saldo de la última factura. El certificado de retención va aparte.'],
] as const

const storedInboxOf = statePerOwner(
  (user: User): PersonalInboxStatus => ({ habilitada: Boolean(user.organization.sample) }),
)

/**
 * Returns the user's inbox. Before a global administrator has connected an account for inboxes, only sample users can
 * have an address.
 */
function inboxOf(user: User, demo: Demo) {
  const inbox = storedInboxOf(user, demo)
  // Once true, the flag stays true in the stored inbox, even if the account is disconnected later.
  inbox.habilitada ||= Boolean(serviceMailOf(demo, demo).inboxAccount)
  return inbox
}

export function addPersonalInboxRoutes(demo: Demo) {
  function receivedMessages({ var: { session } }: DemoContext) {
    if (!inboxOf(session.user, demo).bandeja?.lista) rejectRequest(409, 'Tu dirección todavía no está lista.')
    const { suppliers, customers } = companyOf(session.user.organization, demo).trade
    // The four notes repeat: the fifth message has index 4, and 4 % 4 = 0 gives it the first note
    // again, under the id 'recibido-5'.
    return [...suppliers, ...customers.slice(0, 4)].map(({ name, email }, index) => {
      const [asunto, texto] = NOTES[index % NOTES.length] ?? NOTES[0]
      return { id: `recibido-${index + 1}`, asunto, de: `${name} <${email}>`, texto: `Hola:\n\n${texto}\n\n${name}` }
    })
  }

  demo.api.get('/inbox/status', (c) => c.json(inboxOf(c.var.session.user, demo)))

  /** The first request reserves the address, and the second one activates it. */
  demo.api.post('/inbox/address', (c) => {
    const { user } = c.var.session
    const inbox = inboxOf(user, demo)
    if (!inbox.habilitada)
      rejectRequest(403, 'Todavía no se pueden crear direcciones: un administrador global tiene que habilitarlas.')
    // The right side is evaluated before the assignment, so 'lista' is false while no address is
    // stored and true from the second request on.
    inbox.bandeja = { email: user.username.replace('@', '@bandeja.'), lista: Boolean(inbox.bandeja) }
    return c.json(inbox)
  })

  demo.api.get('/inbox/messages', (c) => {
    const received = receivedMessages(c)
    const cursor = c.req.query('page')
    // The cursor is the id of the first message on the wanted page. With 10 messages, the first
    // page names 'recibido-9' as the next one, which is index 8; the second page holds two
    // messages and names none.
    const start = cursor ? received.findIndex(({ id }) => id === cursor) : 0
    // An unknown id gives -1, which slice would count from the end of the list.
    if (start < 0) rejectRequest(400, 'Esa página no existe.')
    // The list leaves out the text, which '/inbox/message' returns for a single message.
    const correos = received.slice(start, start + PAGE_SIZE).map(({ id, asunto, de }) => ({ id, asunto, de }))
    return c.json<PersonalMailPage>({ correos, siguiente: received[start + PAGE_SIZE]?.id })
  })

  demo.api.post('/inbox/message', async (c) => {
    const { id } = await parseBody(c)
    return c.json(
      receivedMessages(c).find((message) => message.id === id) ?? rejectRequest(404, 'Ese mensaje ya no existe.'),
    )
  })
}
