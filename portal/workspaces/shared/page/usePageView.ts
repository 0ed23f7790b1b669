import { useState } from 'react'

export type FormSwitch = { open: boolean; toggle: () => void; close: () => void }

export type PageView<Tab extends string, Form extends string = Tab> = {
  tab: Tab
  openTab: (tab: Tab) => void
  form: (name: Form) => FormSwitch
}

/** The open tab, and the form that is open over its list. A change of tab closes the form, as does a lost right to edit. */
export function usePageView<Tab extends string, Form extends string = Tab>(
  first: Tab,
  editable = true,
): PageView<Tab, Form> {
  const [{ tab, form }, setView] = useState<{ tab: Tab; form?: Form }>({ tab: first })
  return {
    tab,
    openTab: (next) => setView((view) => (view.tab === next ? view : { tab: next })),
    form: (name) => ({
      open: editable && form === name,
      toggle: () => setView({ tab, form: form === name ? undefined : name }),
      // A save may end when another form is open already.
      close: () => setView((view) => (view.form === name ? { tab: view.tab } : view)),
    }),
  }
}
