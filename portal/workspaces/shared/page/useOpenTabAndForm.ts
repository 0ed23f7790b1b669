import { useState } from 'react'

export type FormSwitch = { open: boolean; toggle: () => void; close: () => void }

export type OpenTabAndForm<Tab extends string, Form extends string = Tab> = {
  tab: Tab
  openTab: (tab: Tab) => void
  form: (name: Form) => FormSwitch
}

/**
 * Keeps which tab of the page is open, and which form above its list. The form closes if the tab changes or the user
 * loses the right to edit.
 */
export function useOpenTabAndForm<Tab extends string, Form extends string = Tab>(
  initialTab: Tab,
  editable = true,
): OpenTabAndForm<Tab, Form> {
  const [{ tab, form }, setView] = useState<{ tab: Tab; form?: Form }>({ tab: initialTab })
  return {
    tab,
    openTab: (next) => setView((view) => (view.tab === next ? view : { tab: next })),
    form: (name) => ({
      open: editable && form === name,
      toggle: () => setView({ tab, form: form === name ? undefined : name }),
      // When a save finishes, the user may already have opened another form, which must stay open.
      close: () => setView((view) => (view.form === name ? { tab: view.tab } : view)),
    }),
  }
}
