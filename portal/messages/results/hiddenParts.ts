import { asText } from '#base/values.ts'
import type { MessagePart, ToolPart } from '#conversations/messageTypes.ts'
import { cardKindOf, findIntermediateSummaries, findSupersededSteps, SUBJECTS } from './subjects.ts'
import {
  allResultsOf,
  commandAndResultOf,
  connectionRequestIdOf,
  effectiveCommand,
  presentedResultsOf,
  reconciliationCardOf,
  successfulSteps,
} from './toolResult.ts'

const INVOICE_WRITES = [
  'emitir_comprobantes',
  'preparar_comprobante',
  'duplicar_comprobante',
  'editar_borrador',
  'descartar_borrador',
]

const mayHaveChangedInvoices = (step: ToolPart) =>
  INVOICE_WRITES.includes(effectiveCommand(step)) ||
  allResultsOf(step).some(({ card, hecho }) => card === 'resultado_api' && hecho === true)

/** Returns lists of invoices that may be outdated, because a later step of the same answer has changed data. */
function findStaleInvoiceLists(steps: ToolPart[]): ToolPart[] {
  const before = steps.slice(0, Math.max(0, steps.findLastIndex(mayHaveChangedInvoices)))
  return before.filter((step) => effectiveCommand(step) === 'consultar_facturacion')
}

/** Returns the PDFs that the answer's design preview already shows. */
function findPdfsInPreview(steps: ToolPart[]): ToolPart[] {
  if (!steps.map(commandAndResultOf).some(({ r }) => r.descarga && r.aprobacionDiseno)) return []
  return steps.filter((step) => {
    const { command, r } = commandAndResultOf(step)
    return command === 'entregar_archivo' && r.descarga && r.formato === 'pdf' && !r.aprobacionDiseno
  })
}

/**
 * Returns the steps of an answer whose results are hidden. `hideRequests` contains the ids of connection requests that
 * are shown in a later turn instead.
 */
export function hiddenPartsMap(parts: MessagePart[], hideRequests = ''): Set<ToolPart> {
  const steps = successfulSteps(parts)
  const { request, summary, query, dataUpdate, widget, design, file, question } = SUBJECTS
  const { mail, batch, chart, image, canvas, section, template, reconciliation } = SUBJECTS
  const shownLater: unknown[] = hideRequests.split(',')
  const hidden = new Set([
    ...steps.filter((step) => shownLater.includes(connectionRequestIdOf(step))),
    ...findIntermediateSummaries(steps),
    ...[request, summary, query, dataUpdate, widget, design].flatMap((subject) => findSupersededSteps(steps, subject)),
  ])
  const shown = () => steps.filter((step) => !hidden.has(step))
  const hideSteps = (more: ToolPart[]) => {
    for (const step of more) hidden.add(step)
  }
  hideSteps([...findSupersededSteps(shown(), file, question), ...findPdfsInPreview(steps)])
  hideSteps(findSupersededSteps(shown(), mail, batch, chart, image, canvas, section, template, reconciliation))
  // Show only the first reconciliation card, which always displays the latest figures.
  hideSteps(steps.filter(reconciliationCardOf).slice(1))
  hideSteps(findStaleInvoiceLists(steps))
  return hidden
}

/**
 * Returns the results that a step presents, each as a separate step. Omits a result if a later result of this step
 * replaces it.
 */
export function presentedResultsAsSteps(step: ToolPart): ToolPart[] {
  const steps = presentedResultsOf(step).flatMap(({ comando, resultado }): ToolPart | [] =>
    asText(comando) && resultado
      ? { kind: 'tool', name: asText(comando), args: step.args, ok: true, result: resultado }
      : [],
  )
  const { design, widget, file, mail, batch, reconciliation } = SUBJECTS
  const hidden = new Set([
    ...findIntermediateSummaries(steps),
    ...findSupersededSteps(steps, design, widget, file, mail, batch, reconciliation),
  ])
  const shown = steps.filter((result) => !hidden.has(result))
  const laterReconciliations = shown.filter((result) => cardKindOf(result) === 'conciliacion').slice(1)
  return shown.filter((result) => !laterReconciliations.includes(result))
}
