// Screens and widgets register here what they show. When the user sends a message to the assistant of the screen or
// section, this description is sent too. The `key` identifies the screen or section.
import { useEffect } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { joinWithDots } from '#base/text.ts'
import type { ContextSelection, SectionContext } from '#core/chat/sectionContext.ts'

/** `texto` is sent to the assistant. `shown` is what the user reads in its place. */
type SectionContextContribution = { texto: string; shown?: string; seleccion?: ContextSelection; pendiente: boolean }
type Contributions = ReadonlyMap<string, SectionContextContribution>

/** `pendiente` is true while a widget is still loading what it will describe. The next message should wait for it. */
export type SectionContextState = { contexto?: SectionContext; pendiente: boolean }

const MAX_TEXT_LENGTH = 600
const EMPTY_STATE: SectionContextState = { pendiente: false }

const registry = createStore<ReadonlyMap<string, { parts: Contributions; state: SectionContextState }>>(new Map())

const cleanText = (text?: string | null) =>
  (text ?? '')
    .replace(/[[\]\s\p{White_Space}]+/gu, ' ')
    .trim()
    .slice(0, MAX_TEXT_LENGTH)

const joinTexts = (texts: string[]) => texts.filter(Boolean).join(' | ').slice(0, MAX_TEXT_LENGTH) || undefined

function combineContributions(contributions: Contributions): SectionContextState {
  const parts = [...contributions.values()]
  const texto = joinTexts(parts.map((part) => part.texto))
  const byRun = new Map(parts.flatMap(({ seleccion }) => (seleccion ? [[seleccion.corrida, seleccion]] : [])))
  return {
    contexto: byRun.size ? { ...(texto && { texto }), selecciones: [...byRun.values()] } : texto,
    pendiente: parts.some(({ pendiente }) => pendiente),
  }
}

function setContribution(key: string, id: string, contribution?: SectionContextContribution) {
  const parts = new Map(registry.get().get(key)?.parts)
  if (!key || JSON.stringify(parts.get(id)) === JSON.stringify(contribution)) return
  if (contribution) parts.set(id, contribution)
  else parts.delete(id)

  const keys = new Map(registry.get())
  if (parts.size) keys.set(key, { parts, state: combineContributions(parts) })
  else keys.delete(key)
  registry.set(keys)
}

/** Registers what a screen or widget shows. An empty text removes the description. */
export function setSectionContextText(key: string, id: string, text?: string | null, shown = text) {
  const texto = cleanText(text)
  setContribution(key, id, texto ? { texto, shown: cleanText(shown), pendiente: false } : undefined)
}

/**
 * Registers the reconciliation run that the user has open. While the id of the run is still loading, set `pending` and
 * omit `run`.
 */
export function setSectionSelection(key: string, id: string, run?: string | null, pending = false, text?: string) {
  if (!run) return setContribution(key, id, pending ? { texto: '', pendiente: true } : undefined)
  setContribution(key, id, {
    texto: cleanText(text),
    seleccion: { tipo: 'conciliacion', corrida: run },
    pendiente: false,
  })
}

export const clearSectionContext = (key: string, id: string) => setContribution(key, id)

export const getSectionContext = (key: string) => registry.get().get(key)?.state ?? EMPTY_STATE

export const useSectionContext = (key: string) => useStore(registry, () => getSectionContext(key))

const descriptionForUser = (key: string) =>
  joinTexts([...(registry.get().get(key)?.parts.values() ?? [])].map((part) => part.shown ?? part.texto))

/** Returns the description that the user reads. */
export const useSectionContextText = (key: string) => useStore(registry, () => descriptionForUser(key))

/**
 * Returns whether there is a description, and whether a part of it is still loading. Use this if a component must not
 * re-render when only the text changes.
 */
export const useSectionContextStatus = (key: string) => ({
  pendiente: useStore(registry, () => getSectionContext(key).pendiente),
  hasDescription: useStore(registry, () => Boolean(descriptionForUser(key))),
})

type FactNames = Record<string, string | undefined>

function replaceIdWithName(fact: string, names: FactNames) {
  const [title, name] = Object.entries(names).find(([title]) => fact.startsWith(`${title}: `)) ?? []
  return name ? `${title}: ${name}` : fact
}

/**
 * Tells the assistant what a screen shows, as long as the screen is mounted. The user reads the same text with the
 * `names` in place of ids: `{ Vista: 'Pagos' }` changes "Vista: pagos_2" to "Vista: Pagos". If `names` is a text, the
 * user reads that text.
 */
export function useDescribeToAssistant(section: string, text: string | undefined, names: FactNames | string = {}) {
  const shown =
    typeof names === 'string'
      ? names
      : text && joinWithDots(...text.split(' · ').map((fact) => replaceIdWithName(fact, names)))
  useEffect(() => setSectionContextText(section, 'vista', text, shown), [section, text, shown])
  useEffect(() => () => clearSectionContext(section, 'vista'), [section])
}
