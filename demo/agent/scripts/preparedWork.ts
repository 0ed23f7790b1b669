// What the assistant prepares and the user finishes in the chat: an invoice format, a mail.
import { randomUUID } from 'node:crypto'
import { path } from '#core/api/path.ts'
import { designPreview, designsOf, isPrepared } from '../../areas/invoicing/designs.ts'
import { ownMailOf } from '../../areas/mail/desk.ts'
import { attachInvoice } from '../../areas/mail/invoices.ts'
import { reminder, signOff } from '../../areas/mail/sampleDrafts.ts'
import { deliver } from '../../files/deliver.ts'
import { booksOf, readFrom } from '../books.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

function* invoiceFormat(ask: Ask): Steps {
  const design = designsOf(ask.session.organisation, ask.demo).findLast(isPrepared)
  if (!design) return yield say('Todavía no hay un formato preparado para tu empresa.')
  const { id, name, revision, approved } = design
  yield* deliver(ask, {
    name: `${name}.pdf`,
    content: designPreview(booksOf(ask).company, design),
    command: 'preparar_diseno_factura',
    facts: { prepared: true, aprobacionDiseno: { id, revision } },
  })
  yield say(
    approved
      ? 'Este es el formato que ya aceptaste.'
      : 'Así quedaría. No lo uso en ninguna factura hasta que lo aceptes.',
  )
}

function* reminderMail(ask: Ask): Steps {
  const { demo, session, conversation, today } = ask
  const { sales, isUnpaid } = booksOf(ask)
  const overdue = sales.filter((one) => one.due < today && one.customer.email && isUnpaid(one))
  const [oldest] = overdue.sort((a, b) => a.due.localeCompare(b.due))
  yield tool('consultar_facturacion', { estado: 'impagas' }, readFrom('Facturación', overdue))
  if (!oldest) return yield say('No hay facturas vencidas de clientes con correo.')
  const { to, subject, body } = reminder(oldest)
  const attachments = [attachInvoice(demo, session.user, oldest)].map(({ id, name }) => ({ id, name }))
  const mail = { to, cc: [], subject, body: `${body}\n\n${signOff(session.user)}`, attachments, version: 1 }
  const draft = { ...mail, id: randomUUID(), provider: 'google', state: 'draft', createdAt: demo.now() }
  ownMailOf(session.user, demo).drafts.unshift({ ...draft, conversationId: conversation.id })
  yield tool('redactar_correo', { subject }, { ...mail, abrir: path`/correo?borrador=${draft.id}` })
  yield say(`Dejé el borrador para **${oldest.customer.name}**, con su factura adjunta. Sale recién cuando lo envíes.`)
}

export default [
  {
    sample: true,
    needs: 'ver_facturacion',
    when: /(formato|diseno) (nuevo )?(de|para) (la |las |mis )?facturas?/,
    example: 'Mostrame el nuevo formato de factura.',
    steps: invoiceFormat,
  },
  {
    sample: true,
    needs: 'enviar_correos',
    when: /(redacta|escribi|prepara)\w* un (correo|mail)\b.*(factura|vencid|deuda)/,
    example: 'Redactá un correo por la factura más vencida.',
    steps: reminderMail,
  },
] satisfies Script[]
