// The live preview of the section or view that the agent builds during its answer.
import { createStore, useStore } from '#base/store.ts'
import type { StudioEvent } from '#core/chat/streamEvents.ts'
import { closeSidePanels } from './chatPanels.ts'
import { createPanelWidthStore } from './createPanelWidthStore.ts'

type StudioChange = Pick<StudioEvent, 'fase' | 'accion' | 'notas'> & {
  id: number
  iteracion: number
  at: number
}

export type StudioState = Omit<StudioEvent, 'type' | 'recargar'> & {
  open: boolean
  /** Whether the panel was closed. Later events do not open it again, not even those of the next answer. */
  dismissed: boolean
  titulo: string
  iteracion: number
  /** Increases each time the preview must reload. */
  widgetRev: number
  /** Oldest first. */
  historial: StudioChange[]
}

const MAX_LOG_LENGTH = 14

export const STUDIO_WIDTHS = { min: 380, max: 860, initial: 540 }

export const studioStore = createStore<ReadonlyMap<string, StudioState>>(new Map())
let lastChangeId = 0

export const useStudio = (conversationId?: string) =>
  useStore(studioStore, (all) => all.get(conversationId ?? '') ?? null)

export const { useWidth: useStudioWidth, setWidth: setStudioWidth } = createPanelWidthStore('brivok.studio.width', {
  ...STUDIO_WIDTHS,
  largestStored: STUDIO_WIDTHS.max,
})

const setStudioState = (conversationId: string, state: StudioState) =>
  studioStore.update((all) => new Map(all).set(conversationId, state))

function nextIterationNumber(state: StudioState, event: StudioEvent): number {
  const isNew =
    event.captura ||
    (event.seccionId && event.seccionId !== state.seccionId) ||
    (event.widgetId && event.widgetId !== state.widgetId) ||
    (event.fase === 'editando' && event.accion !== state.accion)
  return state.iteracion + (isNew && event.fase !== 'listo' ? 1 : 0)
}

function addToChangeLog(log: StudioChange[], event: StudioEvent, iteracion: number): StudioChange[] {
  const { fase, accion, notas, captura, actualizadoEn: at } = event
  if (log.length && log.at(-1)?.accion === accion && !captura && !notas?.length) return log
  return [...log, { id: ++lastChangeId, iteracion, fase, accion, notas, at }].slice(-MAX_LOG_LENGTH)
}

export function mergeLiveStudioEvent(conversationId: string, event: StudioEvent) {
  const state = studioStore.get().get(conversationId)
  const iteracion = state ? nextIterationNumber(state, event) : 1
  const open = !state?.dismissed
  if (open && !state?.open) closeSidePanels()
  setStudioState(conversationId, {
    open,
    dismissed: state?.dismissed ?? false,
    fase: event.fase,
    accion: event.accion,
    titulo: event.titulo || state?.titulo || 'Sección en vivo',
    seccionId: event.seccionId ?? state?.seccionId,
    widgetId: event.widgetId ?? state?.widgetId,
    captura: event.captura ?? state?.captura,
    notas: event.notas ?? (event.fase === 'listo' ? undefined : state?.notas),
    iteracion,
    widgetRev: (state?.widgetRev ?? 0) + (event.recargar ? 1 : 0),
    actualizadoEn: event.actualizadoEn,
    historial: addToChangeLog(state?.historial ?? [], event, iteracion),
  })
}

/**
 * Marks the preview as finished. Call this after every answer, even if the answer ended with an error. Otherwise the
 * preview would continue to show work in progress.
 */
export function finishStudio(conversationId: string) {
  const state = studioStore.get().get(conversationId)
  if (!state || state.fase === 'listo') return
  const accion = state.seccionId ? 'Sección lista para usar' : 'Vista lista'
  setStudioState(conversationId, { ...state, fase: 'listo', accion, actualizadoEn: Date.now() })
}

export function openStudio(conversationId: string) {
  const state = studioStore.get().get(conversationId)
  if (!state) return
  closeSidePanels()
  setStudioState(conversationId, { ...state, open: true, dismissed: false })
}

/** Closes all panels that would cover a panel that is about to open. */
export function makeRoomForPanel(conversationId?: string) {
  closeSidePanels()
  dismissStudio(conversationId)
}

/** Closes the live preview of the conversation. Without an id, closes every open preview. */
export function dismissStudio(conversationId?: string) {
  studioStore.update((all) => {
    const next = new Map(all)
    for (const [id, state] of all) {
      if (conversationId ? id === conversationId : state.open) next.set(id, { ...state, open: false, dismissed: true })
    }
    return next
  })
}
