// Decides what a result is about: its subject, such as one file or one widget. If several results of an answer have the
// same subject, only the last one is shown.
import { asRecord } from '#base/values.ts'
import type { ToolPart } from '#conversations/messageTypes.ts'
import { parseCard } from '../cards/parseCard.ts'
import {
  BATCH_COMMANDS,
  commandAndResultOf,
  effectiveResult,
  idAsText,
  type ToolResult,
  WIDGET_COMMANDS,
} from './toolResult.ts'

type FindSubject = (command: string, r: ToolResult) => string | undefined | false

const DESIGN_COMMANDS = ['preparar_diseno_factura', 'guardar_formato_factura', 'enviar_diseno_factura']
const QUERY_COMMANDS = ['ver_recordatorios', 'auditar_cobros', 'listar_documentos', 'consultar_facturacion']
const SUMMARY_CARDS = ['resumen_registros', 'resumen_caja', 'cobros_por_plataforma', 'comprobantes', 'lista_objetos']

/** The kinds of cards that are hidden if a later step replaces them. Later steps do not hide other cards. */
export const SUPERSEDABLE_CARDS = [...SUMMARY_CARDS, 'actualizacion', 'conciliacion']

const createSubjectKey = (kind: string, name: unknown) => idAsText(name) && `${kind}:${name}`
const createSubjectFinder =
  (wanted: string, kind: string, name: (r: ToolResult) => unknown): FindSubject =>
  (command, r) =>
    command === wanted && createSubjectKey(kind, name(r))

/** Functions that return the subject of a result, or nothing if the result is of another kind. */
export const SUBJECTS = {
  request: createSubjectFinder('solicitar_worker', 'solicitud', (r) => r.id),
  summary: (_, r) => SUMMARY_CARDS.find((kind) => kind === parseCard(r)?.id),
  query: (command) => QUERY_COMMANDS.includes(command) && command,
  // Each period has its own subject, since it is fetched separately and may fail separately.
  dataUpdate: (_, r) =>
    parseCard(r)?.id === 'actualizacion' &&
    idAsText(r.plataforma) &&
    createSubjectKey('actualizacion', JSON.stringify([r.plataforma, r.tramo])),
  widget: (command, r) => WIDGET_COMMANDS.includes(command) && createSubjectKey('widget', r.id),
  design: (command, r) => (DESIGN_COMMANDS.includes(command) || Boolean(r.aprobacionDiseno)) && 'diseno_factura',
  file: (command, r) =>
    Boolean(r.descarga && (command === 'entregar_archivo' || (r.nombre && r.formato))) &&
    createSubjectKey('archivo', r.nombre || r.descarga),
  mail: createSubjectFinder('redactar_correo', 'correo', (r) => r.abrir),
  batch: (command, r) =>
    BATCH_COMMANDS.includes(command) && typeof r.prepared === 'number' && createSubjectKey('lote', r.abrir),
  chart: createSubjectFinder('mostrar_grafico', 'grafico', (r) => asRecord(r.widget).titulo),
  image: createSubjectFinder('generar_imagen', 'imagen', (r) => r.descarga && (r.nombre || r.descarga)),
  // The user sees only the last question, above the message field, and must not seem to have answered the others.
  question: (command) => command === 'ofrecer_opciones' && command,
  canvas: createSubjectFinder('crear_canvas', 'canvas', (r) => r.id),
  section: createSubjectFinder('crear_seccion', 'seccion', (r) => r.id),
  template: createSubjectFinder('instalar_plantilla', 'seccion', (r) => asRecord(r.seccion).id),
  reconciliation: createSubjectFinder('conciliar', 'conciliar', (r) => r.abrir),
} satisfies Record<string, FindSubject>

/**
 * Returns the steps that are replaced by a later step with the same subject. Each function in `subjects` recognizes one
 * kind of result. If several recognize the same result, the first one counts.
 */
export function findSupersededSteps(steps: ToolPart[], ...subjects: FindSubject[]): ToolPart[] {
  const names = steps
    .map(commandAndResultOf)
    .map(({ command, r }) => subjects.map((findSubject) => findSubject(command, r)).find(Boolean))
  return steps.filter((_, index) => names[index] && names.lastIndexOf(names[index]) > index)
}

export const cardKindOf = (step: ToolPart) => parseCard(effectiveResult(step))?.id

/**
 * If there are several summaries of records, returns all of them. They are intermediate results of the agent, and not
 * its answer.
 */
export function findIntermediateSummaries(steps: ToolPart[]): ToolPart[] {
  const summaries = steps.filter((step) => cardKindOf(step) === 'resumen_registros')
  return summaries.length > 1 ? summaries : []
}
