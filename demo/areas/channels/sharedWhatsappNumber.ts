// The service's own WhatsApp number, the users who have linked a phone to it, and their groups. The server's first user
// manages the number.
import { randomUUID } from 'node:crypto'
import { asList } from '#base/values.ts'
import type { WhatsappGroup, WhatsappLinkState, WhatsappNumberState } from '#core/api/channelRecords.ts'
import type { User } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../../demo.ts'
import { qrCodeDataUrl } from '../../qrCodeDataUrl.ts'
import { findById, parseBody } from '../../routes/requestValues.ts'

const SHARED_NUMBER = '5491155550100'

const groupsOf = statePerOwner(({ organization }: User): WhatsappGroup[] => {
  const personalidad = ['Respuestas cortas, con el total primero.', 'A los locales los llaman por el barrio.'].map(
    (texto, id) => ({ id, texto }),
  )
  const visibleGroups = [
    { id: 'ventas', nombre: 'Ventas y reparto', activo: true, personalidad },
    { id: 'administracion', nombre: 'Administración', activo: false },
    { id: 'deposito', nombre: 'Depósito central', activo: false },
  ]
  return organization.sample ? visibleGroups : []
})

export function createSharedWhatsappNumber(demo: Demo) {
  const phones = new Map(demo.users.slice(0, 1).map((user) => [user, '+54 9 11 5555-0187']))
  let estado: WhatsappNumberState = 'connected'
  let qr: string | undefined

  const isOperator = (c: DemoContext) => c.var.session.user === demo.users[0]
  const requireOperator = (c: DemoContext) =>
    isOperator(c) || rejectRequest(403, 'Solo quien administra el número de WhatsApp puede hacer esto.')
  const groups = ({ var: { session } }: DemoContext) =>
    estado === 'connected' && phones.has(session.user) ? groupsOf(session.user, demo) : []
  const ownerOf = (phone: string) => [...phones].find(([, linked]) => linked === phone)?.[0]
  function setState(state: WhatsappNumberState) {
    estado = state
    qr = state === 'qr' ? qrCodeDataUrl(randomUUID()) : undefined
  }

  demo.api.get('/whatsapp/me', (c) => {
    const mi_telefono = phones.get(c.var.session.user)
    const telefono = estado === 'connected' ? SHARED_NUMBER : undefined
    return c.json<WhatsappLinkState>({
      estado,
      telefono,
      vinculado: Boolean(mi_telefono),
      mi_telefono,
      operador: isOperator(c),
    })
  })
  demo.api.delete('/whatsapp/me', (c) => c.json({ ok: phones.delete(c.var.session.user) }))
  demo.api.get('/whatsapp/operator', (c) => c.json({ qr: requireOperator(c) && qr }))
  demo.api.post('/whatsapp/:step{connect|disconnect}', (c) => {
    requireOperator(c)
    setState(c.req.param('step') === 'connect' ? 'qr' : 'offline')
    return c.json({ estado })
  })
  demo.api.get('/whatsapp/groups', (c) => c.json({ grupos: groups(c) }))
  demo.api.put('/whatsapp/groups', async (c) => {
    const enabled = asList((await parseBody(c)).grupos)
    for (const group of groups(c)) group.activo = enabled.includes(group.id)
    return c.json({ ok: true })
  })
  demo.api.delete('/whatsapp/group-persona', async (c) => {
    const { grupo, id } = await parseBody(c)
    const group = findById(groups(c), grupo, 'ese grupo')
    group.personalidad = group.personalidad?.filter((trait) => trait.id !== id)
    return c.json({ ok: true })
  })

  return {
    ownerOf,
    link: (user: User, phone: string) => phones.set(user, phone),
    isConnected: () => estado === 'connected',
    showsCode: () => estado === 'qr',
    scanCode: () => estado === 'qr' && setState('connected'),
  }
}
