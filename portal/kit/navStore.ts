import { createStore, useStore } from '#base/store.ts'

export type SettingsTabId =
  | 'cuenta'
  | 'apariencia'
  | 'conexiones'
  | 'solicitudes'
  | 'ejecuciones'
  | 'documentos'
  | 'comercios'
  | 'conocimientos'
  | 'memoria'
  | 'computadora'
  | 'avisos'
export type SettingsDetail = { kind: 'worker' | 'request'; id: string }
/** How the authorisation of a service went. */
export type SettingsNotice = { service: 'drive' | 'mail'; tone: 'ok' | 'bad'; text: string }
type SettingsNav = { open: boolean; tab: SettingsTabId; detail: SettingsDetail | null; notice: SettingsNotice | null }

const FIRST_TAB = 'cuenta'

const settings = createStore<SettingsNav>({ open: false, tab: FIRST_TAB, detail: null, notice: null })
const mobileNav = createStore(false)

const change = (fields: Partial<SettingsNav>) => settings.update((current) => ({ ...current, ...fields }))

/** A notice belongs to the opening that brought it: the next one starts without it. */
export function openSettings(
  tab?: SettingsTabId | null,
  detail?: SettingsDetail | null,
  notice?: SettingsNotice | null,
) {
  closeMobileNav()
  settings.set({ open: true, tab: tab ?? FIRST_TAB, detail: detail ?? null, notice: notice ?? null })
}

export const useSettingsNav = () => useStore(settings)
export const closeSettings = () => change({ open: false })
export const setSettingsTab = (tab: SettingsTabId) => change({ tab, detail: null })
export const setSettingsDetail = (detail: SettingsDetail | null) => change({ detail })
export const clearSettingsNotice = () => change({ notice: null })

type TopBarDialog = 'news' | 'user' | 'companies' | 'newCompany'
const topBarDialog = createStore<TopBarDialog | null>(null)

export const openTopBarDialog = (part: TopBarDialog) => topBarDialog.set(part)
export const closeTopBarDialog = () => topBarDialog.set(null)

/**
 * What one opens from the top bar outlasts it: each page brings a bar of its own, and so does its grey shape while the
 * page is coming.
 */
export function useTopBarDialog(part: TopBarDialog) {
  const isOpen = useStore(topBarDialog, (open) => open === part)
  const setOpen = (open: boolean) => topBarDialog.update((now) => (open ? part : now === part ? null : now))
  return [isOpen, setOpen] as const
}

export const useMobileNav = () => useStore(mobileNav)
export const closeMobileNav = () => mobileNav.set(false)
/** Its button lies under the open drawer: whoever presses it again has not seen the drawer come yet. */
export const openMobileNav = () => mobileNav.set(true)
