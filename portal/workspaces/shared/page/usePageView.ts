import { useState } from 'react'

/** The open tab, and the form that is open over its list. A change of tab closes the form. */
export function usePageView<Tab extends string, Form extends string = Tab>(first: Tab) {
  const [{ tab, form }, setView] = useState<{ tab: Tab; form?: Form }>({ tab: first })
  return {
    tab,
    openTab: (next: Tab) => setView((view) => (view.tab === next ? view : { tab: next })),
    form: (name: Form): FormSwitch => ({
      open: form === name,
      toggle: () => setView({ tab, form: form === name ? undefined : name }),
      // A save may end when another form is open already.
      close: () => setView((view) => (view.form === name ? { tab: view.tab } : view)),
    }),
  }
}

export type FormSwitch = { open: boolean; toggle: () => void; close: () => void }
