import { asList, asRecord, asText, isRecord } from '#base/values.ts'
import type { ToolPart } from '#conversations/messageTypes.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { parseCard } from '../cards/parseCard.ts'
import { countQuestions } from '../questions/QuestionPrompt.tsx'
import { SUPERSEDABLE_CARDS } from './subjects.ts'
import { BATCH_COMMANDS, commandAndResultOf, effectiveResult, type ToolResult, WIDGET_COMMANDS } from './toolResult.ts'

const isList = Array.isArray

function listsInvoices({ items }: ToolResult, { vista, comprobante }: Record<string, unknown>): boolean {
  const wholeInvoices = asList(items).every((item) => isRecord(item) && 'customer' in item && 'totals' in item)
  return isList(items) && wholeInvoices && (!vista || vista === 'comprobantes') && !comprobante
}

function chooseListView(step: ToolPart) {
  const { command, r } = commandAndResultOf(step)
  if (command === 'ver_recordatorios' && isList(r.pendientes)) return 'reminders'
  if (command === 'auditar_cobros' && isList(r.hallazgos)) return 'audit'
  if (command === 'listar_documentos' && isList(effectiveResult(step))) return 'documents'
  if (command === 'consultar_facturacion' && listsInvoices(r, asRecord(step.args))) return 'invoices'
}

/** If several views fit a result, the first one is used. */
function chooseSpecificView(step: ToolPart) {
  const { command, r } = commandAndResultOf(step)
  if (r.card === 'entrada_personal' && typeof r.id === 'string') return 'inbox'
  if (r.card === 'conexion_segura' && asText(r.id)) return 'secureForm'
  if (command === 'redactar_correo' && r.abrir) return 'mail'
  if (BATCH_COMMANDS.includes(command) && r.abrir && typeof r.prepared === 'number') return 'batch'
  if (command === 'preparar_diseno_factura' && r.prepared === true && r.descarga) return 'designPreview'
  if (command === 'enviar_diseno_factura' && r.soloAprobacion) return 'designApproval'
  if (command === 'generar_imagen' && r.descarga) return 'image'
  if (r.formato === 'pdf' && r.descarga) return 'pdf'
  if (r.descarga && r.nombre && r.formato) return 'file'
  if (command === 'mostrar_grafico' && r.widget) return 'chart'
  if (countQuestions(step)) return 'answeredQuestion'
  if (command === 'guardar_documentos' && isList(r.documentos)) return 'documentsRead'
  if (command === 'enviar_documentos' && isList(r.detalle)) return 'documentsSent'
  if (command === 'solicitar_worker' && r.panel) return 'request'
  if (WIDGET_COMMANDS.includes(command) && (r.id || r.probado)) return 'widget'
  if (command === 'crear_canvas' && r.id) return 'canvas'
  if (command === 'crear_seccion' && r.id) return 'section'
  if (command === 'instalar_plantilla' && asRecord(r.seccion).id) return 'template'
  if (command === 'conciliar' && safePortalPath(r.abrir)) return 'reconciliation'
}

export type ViewName = NonNullable<ReturnType<typeof chooseListView | typeof chooseSpecificView>>

const NEVER_SUPERSEDED: ViewName[] = ['inbox', 'secureForm', 'documentsRead', 'documentsSent']

function hasVisibleCard(result: unknown, hidden: boolean): boolean {
  const card = parseCard(result)
  // Sources and applied changes are not shown for each step, but once for the whole answer.
  if (!card || card.id === 'fuentes' || card.id === 'resultado_api') return false
  const { cantidad, sin_datos_en_ese_rango: nothingInRange } = card.datos
  if (card.id === 'resumen_registros' && (cantidad === 0 || nothingInRange === true)) return false
  return !(hidden && SUPERSEDABLE_CARDS.includes(card.id))
}

/**
 * Returns the name of the special view for a step's result, `card` for a general card, or undefined if nothing is
 * shown.
 */
export function chooseView(step: ToolPart, hidden: boolean): ViewName | 'card' | undefined {
  if (!step.ok || !effectiveResult(step)) return undefined
  const view = (hidden ? undefined : chooseListView(step)) ?? chooseSpecificView(step)
  if (!view) return hasVisibleCard(effectiveResult(step), hidden) ? 'card' : undefined
  const onlyTriedOut = view === 'widget' && commandAndResultOf(step).r.probado
  return onlyTriedOut || (hidden && !NEVER_SUPERSEDED.includes(view)) ? undefined : view
}
