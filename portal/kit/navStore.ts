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
/** Whether the user has authorized a service, with a text to show. */
export type SettingsNotice = { service: 'drive' | 'mail'; tone: 'ok' | 'bad'; text: string }
type SettingsNav = { open: boolean; tab: SettingsTabId; detail: SettingsDetail | null; notice: SettingsNotice | null }

const FIRST_TAB = 'cuenta'

const settings = createStore<SettingsNav>({ open: false, tab: FIRST_TAB, detail: null, notice: null })
const mobileNav = createStore(false)

const updateSettings = (fields: Partial<SettingsNav>) => settings.update((current) => ({ ...current, ...fields }))

/** Opens the settings. A notice is shown only in the opening that it was passed to. */
export function openSettings(
  tab?: SettingsTabId | null,
  detail?: SettingsDetail | null,
  notice?: SettingsNotice | null,
) {
  closeMobileNav()
  settings.set({ open: true, tab: tab ?? FIRST_TAB, detail: detail ?? null, notice: notice ?? null })
}

export const useSettingsNav = () => useStore(settings)
export const closeSettings = () => updateSettings({ open: false })
export const setSettingsTab = (tab: SettingsTabId) => updateSettings({ tab, detail: null })
export const setSettingsDetail = (detail: SettingsDetail | null) => updateSettings({ detail })
export const clearSettingsNotice = () => updateSettings({ notice: null })

type TopBarDialog = 'news' | 'user' | 'companies' | 'newCompany'
const topBarDialog = createStore<TopBarDialog | null>(null)

export const openTopBarDialog = (dialog: TopBarDialog) => topBarDialog.set(dialog)
export const closeTopBarDialog = () => topBarDialog.set(null)

/**
 * The state of a menu or dialog that is opened from the top bar. It must survive the top bar, because each page renders
 * its own, and so does the placeholder of a page that is loading.
 */
export function useTopBarDialog(dialog: TopBarDialog) {
  const isOpen = useStore(topBarDialog, (open) => open === dialog)
  const setOpen = (open: boolean) => topBarDialog.update((now) => (open ? dialog : now === dialog ? null : now))
  return [isOpen, setOpen] as const
}

export const useMobileNav = () => useStore(mobileNav)
export const closeMobileNav = () => mobileNav.set(false)
/**
 * Opens the drawer and never closes it. Its button is behind the open drawer, so a second click means that the user has
 * not seen the drawer yet.
 */
export const openMobileNav = () => mobileNav.set(true)
