// biome-ignore-all lint/performance/useDomNodeTextContent: the agent reads what the user sees, never hidden text
// These functions are sent to the page as text, so they can use nothing that is declared outside of them.

export function readPage() {
  const mark = 'data-brivok-control'
  // Remove the numbers that the previous call has set. Otherwise a control that is hidden now would share its number
  // with another.
  for (const marked of document.querySelectorAll(`[${mark}]`)) marked.removeAttribute(mark)
  const controls = document.querySelectorAll<HTMLInputElement>('button, a, input, textarea, select, [role="button"]')
  const controles = [...controls]
    .filter((control) => control.getClientRects().length > 0)
    .slice(0, 200)
    .map((control, index) => {
      control.setAttribute(mark, String(index))
      return {
        selector: `[${mark}="${index}"]`,
        tipo: control.type || control.tagName.toLowerCase(),
        texto: (control.getAttribute('aria-label') || control.innerText || control.placeholder || '').slice(0, 140),
      }
    })
  return { titulo: document.title, texto: (document.body?.innerText ?? '').slice(0, 12_000), controles }
}

/** Returns null, or the reason if the step is not possible. It cannot throw, because Electron drops the error. */
export function operateControl({ selector, step }: { selector: string; step: 'reach' | 'click' | 'type' }) {
  const control = document.querySelector<HTMLElement>(selector)
  if (!control || control.getClientRects().length === 0) return 'Control no disponible'
  if (control.matches('input[type="password"]')) return 'Ingresá la contraseña personalmente en el navegador'
  if (step === 'reach') {
    control.scrollIntoView({ block: 'center', behavior: 'instant' })
    control.focus()
  } else if (step === 'click') {
    if (control.matches(':disabled')) return 'Control no disponible'
    control.click()
  } else if (!control.matches(':read-write') || document.activeElement !== control) {
    // The text will go to the focused element, which could be a password field.
    return 'Control no disponible'
  } else if (control instanceof HTMLInputElement) {
    // The text replaces what is selected. Otherwise a 5 typed into a quantity of 1 would order 51.
    control.select()
  }
  return null
}
