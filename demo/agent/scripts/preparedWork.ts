// Work that the agent prepares and the user completes in the chat: an invoice format, a batch of drafts, a mail.
import { path } from '#core/api/path.ts'
import { type BatchRow, batchesOf } from '../../areas/invoicing/bulk/batches.ts'
import { designsOf, needsApproval, renderDesignPreview } from '../../areas/invoicing/designs.ts'
import { overdueReminder, signatureOf } from '../../areas/mail/sampleDrafts.ts'
import { deliverFile } from '../../files/deliverFile.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { createMailDraft } from '../mailDrafts.ts'
import { recordsForQuestion, resultWithSource } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const NO_FORMAT = say('Todavía no hay un formato de factura preparado para tu empresa.')

const findLatestInvoiceFormat = ({ session, demo }: ScriptContext) =>
  designsOf(session.organization, demo).findLast(needsApproval)

function* answerInvoiceFormat(context: ScriptContext): Steps {
  const design = findLatestInvoiceFormat(context)
  if (!design) return yield NO_FORMAT
  const { id, name, revision, approved } = design
  yield* deliverFile(context, {
    name: `${name}.pdf`,
    content: renderDesignPreview(recordsForQuestion(context).company, design),
    command: 'preparar_diseno_factura',
    facts: { prepared: true, aprobacionDiseno: { id, revision } },
  })
  yield say(
    approved
      ? 'Este es el formato que ya aceptaste.'
      : 'Así quedaría. No lo uso en ninguna factura hasta que lo aceptes.',
  )
}

function* requestFormatApproval(context: ScriptContext): Steps {
  const design = findLatestInvoiceFormat(context)
  if (!design) return yield NO_FORMAT
  const { id, name: diseno, revision, approved } = design
  const aprobacionDiseno = approved ? undefined : { id, revision }
  yield toolCall('enviar_diseno_factura', { diseno }, { soloAprobacion: true, diseno, aprobacionDiseno })
  yield say(approved ? 'Ya lo habías aceptado.' : 'Cuando lo aceptes, tus próximas facturas salen con ese formato.')
}

function* answerLatestBatch(context: ScriptContext): Steps {
  const { company } = recordsForQuestion(context)
  const { matches } = scopeOf(context.demo, context.session)
  const batch = batchesOf(company, context.demo).find(({ issuer }) => matches(issuer))
  if (!batch) return yield say('Todavía no importaste ningún lote de facturas.')
  const { id, name, rows, error } = batch
  const countRows = (wanted: BatchRow['state']) => rows.filter(({ state }) => state === wanted).length
  const counts = { total: rows.length, prepared: countRows('prepared'), issues: countRows('issue') }
  yield toolCall(
    'validar_lote_borradores',
    { id },
    { name, ...counts, abrir: path`/facturacion?tab=imports&import=${id}` },
  )
  const readyCount = batch.state === 'preview' ? countRows('ready') : 0
  const duplicateCount = countRows('duplicate')
  yield say(
    error ??
      (readyCount ? `Facturas listas que esperan tu confirmación: **${readyCount}**.` : 'Así está el último lote.'),
    duplicateCount > 0 && `Ya estaban cargadas y no se van a repetir: ${duplicateCount}.`,
  )
}

function* draftReminder(context: ScriptContext): Steps {
  const { session, today } = context
  const { sales, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  const overdue = sales.filter((invoice) => invoice.due < today && invoice.customer.email && isUnpaid(invoice))
  const [oldest] = overdue.sort((a, b) => a.due.localeCompare(b.due))
  yield toolCall('consultar_facturacion', { estado: 'impagas' }, resultWithSource('Facturación', overdue))
  if (!oldest) return yield say('No hay facturas vencidas de clientes con correo.')
  const { to, subject, body } = overdueReminder(oldest, sumOwedCents([oldest]))
  yield* createMailDraft(context, { to, subject, body: `${body}\n\n${signatureOf(session.user)}` }, [oldest])
  yield say(
    `Dejé un correo en borrador para **${oldest.customer.name}**, con su factura adjunta. No sale hasta que lo envíes.`,
  )
}

export default [
  {
    needs: ['ver_facturacion', 'exportar'],
    when: /(formato|diseno) (nuevo )?(de|para) (la |las |mis )?facturas?/,
    example: 'Mostrame el nuevo formato de factura.',
    steps: answerInvoiceFormat,
  },
  {
    needs: ['ver_facturacion', 'editar_datos'],
    when: /(aprob|acept)\w* el (nuevo )?(formato|diseno) de (la |las |mis )?facturas?/,
    example: 'Quiero aceptar el formato de factura.',
    steps: requestFormatApproval,
  },
  {
    needs: 'ver_facturacion',
    when: /\blote de (facturas|borradores|comprobantes)/,
    example: '¿Cómo viene el último lote de facturas?',
    steps: answerLatestBatch,
  },
  {
    needs: 'enviar_correos',
    when: /(redacta|escribi|prepara)\w* un (correo|mail)\b.*(factura|vencid|deuda)/,
    example: 'Redactá un correo por la factura más vencida.',
    steps: draftReminder,
  },
] satisfies Script[]
