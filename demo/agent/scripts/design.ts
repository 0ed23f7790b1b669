/*
 * Plays out the design of a sales board in the chat, in one of two ways. designSection adds an
 * empty section, then replaces its widgets version by version, with a studio event and a pause for
 * each. makeCanvas adds a finished section in one go and marks it as a canvas. Both change the
 * section object after adding it, so they need addSection to return the stored object.
 */
import type { StudioEvent } from '#core/chat/streamEvents.ts'
import { BY_STORE, DAILY, DAILY_DRAFT, QUARTER, STORES, TICKETS } from '../../areas/views/designs.ts'
import { SKETCH } from '../../areas/views/sketch.ts'
import { putInTab, widgetDraft } from '../../board/drafts.ts'
import { addSection, createSection, type WidgetDraft } from '../../board/sections.ts'
import { type Script, type ScriptContext, type Step, type Steps, say, think, toolCall } from '../script.ts'

const TOTAL = widgetDraft(6, 'kpi', 'Ventas con tarjeta', QUARTER)
/**
 * Same query as the total, with only the metric changed, so the two figures cover the same period.
 */
const COUNT = widgetDraft(6, 'kpi', 'Operaciones', { ...QUARTER, metrica: 'cantidad' })
const NOTES = ['Las ventas cambian mucho de un día a otro: con el promedio de 7 días se ve mejor cómo vienen.']

/**
 * Every entry lists all widgets of its stage, not just the new ones, because the loop replaces the
 * whole list. That is how DAILY takes the place of DAILY_DRAFT in the second version. The last
 * entry is what the user keeps.
 */
const VERSIONS: Array<[accion: string, widgets: WidgetDraft[], notas?: string[]]> = [
  ['Poniendo los totales y las ventas por día', [TOTAL, COUNT, DAILY_DRAFT]],
  ['Sumando el promedio', [TOTAL, COUNT, DAILY], NOTES],
  ['Comparando las sucursales', [TOTAL, COUNT, DAILY, BY_STORE]],
  ['Armando una vista para seguir sucursales', [TOTAL, COUNT, DAILY, BY_STORE, STORES]],
]

const PAUSE_TO_LOOK: Step = { type: 'wait', ms: 2600 }

function* designSection({ demo, session, words }: ScriptContext): Steps {
  const [titulo, resumen] = ['Pulso de ventas', 'La tendencia de los últimos 90 días, sucursal por sucursal.']
  const toSectionFile = (widgets: WidgetDraft[]) => ({ section: { id: '', titulo, icono: 'ventas', resumen, widgets } })
  // `more` is spread first, so it can add a picture or notes but can't override the phase, action,
  // title or time.
  const studioEvent = (fase: string, accion: string, more?: Partial<StudioEvent>): Step => ({
    ...more,
    type: 'studio',
    fase,
    accion,
    titulo,
    actualizadoEn: demo.now(),
  })

  yield studioEvent('armando', 'Mirando qué datos hay')
  yield think('Empiezo por los totales, sigo con la tendencia y termino con las sucursales.', 1200)
  yield studioEvent('armando', 'Haciendo un boceto', { captura: SKETCH })
  yield { type: 'wait', ms: 1200 }
  // Added before any widget is drawn, since the editing events need the section's id.
  const section = addSection(demo, session.organization, toSectionFile([]))
  const { id } = section
  yield toolCall('crear_seccion', { titulo }, { id, titulo, resumen })
  for (const [accion, widgets, notas] of VERSIONS) {
    // The draft goes through createSection with the same id, and only its widgets are taken over.
    // The section itself remains the same object throughout.
    section.widgets = createSection(toSectionFile(widgets), id).widgets
    yield studioEvent('editando', accion, { seccionId: id, notas, recargar: true })
    yield PAUSE_TO_LOOK
  }
  yield studioEvent('listo', 'Sección lista para usar', { notas: NOTES })
  // The board is about sales whatever was asked. The explanation is added only if the message
  // lacks "venta", so "Diseñá un tablero de ventas" gets just the first sentence.
  yield say(
    `Listo: **${titulo}** ya está en tu menú.`,
    !words.includes('venta') &&
      'En la demostración siempre armo este tablero de ventas. En tu empresa, armo el que me pidas.',
  )
}

function* makeCanvas(context: ScriptContext): Steps {
  const [titulo, resumen] = ['Sucursales, lado a lado', 'Ventas con tarjeta de los últimos 90 días.']
  // The two totals stay outside the tabs. putInTab returns a list, hence the spreads.
  const widgets = [
    TOTAL,
    COUNT,
    ...putInTab('Ranking', [STORES]),
    ...putInTab('Evolución', [BY_STORE]),
    ...putInTab('Tarjetas', [TICKETS]),
  ]
  const section = addSection(context.demo, context.session.organization, {
    section: { id: '', titulo, icono: 'ventas', resumen, widgets },
  })
  section.canvas = true
  yield toolCall('crear_canvas', { titulo }, { id: section.id, titulo }, 1400)
  yield say('Armé esta pantalla para tu pregunta. Si te sirve, dejala en el menú.')
}

export default [
  {
    reads: 'invoices',
    needs: ['ver_facturacion', 'editar_tablero'],
    when: /\b(disena(me)? (un tablero|una seccion)|(crea|arma|hace)(me)? un tablero).*/,
    example: 'Diseñá un tablero de ventas.',
    steps: designSection,
  },
  {
    reads: 'invoices',
    needs: 'ver_facturacion',
    when: /\b(crea|arma|hace)(me)? un canvas.*/,
    example: 'Armá un canvas para comparar las sucursales.',
    steps: makeCanvas,
  },
] satisfies Script[]
