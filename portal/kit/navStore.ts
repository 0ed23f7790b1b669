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
/** The text that tells the user whether a service was authorized. */
export type SettingsNotice = { service: 'drive' | 'mail'; tone: 'ok' | 'bad'; text: string }
type SettingsNav = { open: boolean; tab: SettingsTabId; detail: SettingsDetail | null; notice: SettingsNotice | null }

const FIRST_TAB = 'cuenta'

const settings = createStore<SettingsNav>({ open: false, tab: FIRST_TAB, detail: null, notice: null })
const mobileNav = createStore(false)

const updateSettingsNav = (fields: Partial<SettingsNav>) => settings.update((current) => ({ ...current, ...fields }))

/** Opens the settings. `notice` is shown only until the settings are closed. */
export function openSettings(
  tab?: SettingsTabId | null,
  detail?: SettingsDetail | null,
  notice?: SettingsNotice | null,
) {
  closeMobileNav()
  settings.set({ open: true, tab: tab ?? FIRST_TAB, detail: detail ?? null, notice: notice ?? null })
}

export const useSettingsNav = () => useStore(settings)
export const closeSettings = () => updateSettingsNav({ open: false })
export const setSettingsTab = (tab: SettingsTabId) => updateSettingsNav({ tab, detail: null })
export const setSettingsDetail = (detail: SettingsDetail | null) => updateSettingsNav({ detail })
export const clearSettingsNotice = () => updateSettingsNav({ notice: null })

type TopBarDialog = 'news' | 'user' | 'companies' | 'newCompany'
const topBarDialog = createStore<TopBarDialog | null>(null)

export const openTopBarDialog = (dialog: TopBarDialog) => topBarDialog.set(dialog)
export const closeTopBarDialog = () => topBarDialog.set(null)

/**
 * The state of a menu or dialog that the top bar opens. The top bar cannot hold this state, because each page renders a
 * top bar of its own.
 */
export function useTopBarDialog(dialog: TopBarDialog) {
  const isOpen = useStore(topBarDialog, (open) => open === dialog)
  const setOpen = (open: boolean) => topBarDialog.update((now) => (open ? dialog : now === dialog ? null : now))
  return [isOpen, setOpen] as const
}

export const useMobileNav = () => useStore(mobileNav)
export const closeMobileNav = () => mobileNav.set(false)
/**
 * Opens the navigation drawer of narrow screens. Does not toggle it: the open drawer covers the button, so a user who
 * clicks twice has not seen the drawer yet.
 */
export const openMobileNav = () => mobileNav.set(true)
