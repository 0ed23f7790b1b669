// Here a screen, or each widget of a section, registers what it shows. The assistant with the same key sends this
// description with the user's message.
import { useEffect } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { joinWithDots } from '#base/text.ts'
import type { ContextSelection, SectionContext } from '#core/chat/sectionContext.ts'

/** `texto` is sent to the assistant. `shown` is what the user reads instead, and is never sent. */
type SectionContextContribution = { texto: string; shown?: string; seleccion?: ContextSelection; pendiente: boolean }
type Contributions = ReadonlyMap<string, SectionContextContribution>

/** `pendiente` is true while a widget is still loading what it will describe. Messages should wait until then. */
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

/** Registers a description. Labels and search terms are cleaned here. An empty text removes the description. */
export function setSectionContextText(key: string, id: string, text?: string | null, shown = text) {
  const texto = cleanText(text)
  setContribution(key, id, texto ? { texto, shown: cleanText(shown), pendiente: false } : undefined)
}

/** Registers the reconciliation run that the user has open. `pending` counts only while the run's id is unknown. */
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

/** The description as the user reads it. */
export const useSectionContextText = (key: string) => useStore(registry, () => descriptionForUser(key))

/** For components that must not re-render with the description, which changes with every letter of a search. */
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
 * Describes a screen to the assistant while the screen is mounted. If `text` contains an id, `names` has the name that
 * the user reads instead: with `{ Vista: 'Pagos' }` the fact "Vista: …" reads "Vista: Pagos". A screen in the user's
 * language passes the whole text for the user as `names`.
 */
export function useScreenDescription(section: string, text: string | undefined, names: FactNames | string = {}) {
  const shown =
    typeof names === 'string'
      ? names
      : text && joinWithDots(...text.split(' · ').map((fact) => replaceIdWithName(fact, names)))
  useEffect(() => setSectionContextText(section, 'vista', text, shown), [section, text, shown])
  useEffect(() => () => clearSectionContext(section, 'vista'), [section])
}
