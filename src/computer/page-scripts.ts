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

/** The remembered fields. The value is the field's own `-webkit-text-security` while a screenshot is taken. */
type PageWithPasswords = Window & { brivokShownPasswords?: Map<HTMLElement, string> }

/**
 * Remembers every field that the page can show as text although it holds a password: a password field that the page turns
 * into a text field, as "show password" does, and a field of another type in which a style hides what the user types.
 */
export function watchShownPasswords() {
  const page: PageWithPasswords = window
  if (page.brivokShownPasswords) return
  const fields = new Map<HTMLElement, string>()
  page.brivokShownPasswords = fields
  const observer = new MutationObserver((changes) => {
    for (const { target, oldValue } of changes) {
      if (oldValue?.toLowerCase() === 'password') fields.set(target as HTMLElement, '')
    }
  })
  const observe = (root: Node) =>
    observer.observe(root, { subtree: true, attributeFilter: ['type'], attributeOldValue: true })
  observe(document)
  // The document's observer does not see into web components.
  addEventListener('focusin', (event) => {
    for (const node of event.composedPath()) if (node instanceof ShadowRoot) observe(node)
  })
  function rememberMaskedField(event: Event) {
    const field = event.composedPath()[0] as HTMLElement
    if (getComputedStyle(field).getPropertyValue('-webkit-text-security') !== 'none') fields.set(field, '')
  }
  // Some pages hide the text only after the first character.
  for (const type of ['focusin', 'input']) addEventListener(type, rememberMaskedField, { capture: true })
}

/** Hides the passwords that the page shows, or shows them again. Returns whether there are any. */
export function setPasswordsHidden(hidden: boolean) {
  const style = '-webkit-text-security'
  const fields = (window as PageWithPasswords).brivokShownPasswords ?? new Map<HTMLElement, string>()
  for (const [field, ownValue] of fields) {
    if (hidden) fields.set(field, field.style.getPropertyValue(style))
    field.style.setProperty(style, hidden ? 'disc' : ownValue)
  }
  return fields.size > 0
}

export type Step = 'reach' | 'click' | 'type' | 'replace'

/**
 * Carries out one step on a control. Returns null, or the reason why the step is not possible. Does not throw, because
 * Electron would drop the error.
 */
export function operateControl({ selector, step }: { selector: string; step: Step }) {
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
  } else if (step === 'replace' && control instanceof HTMLInputElement) {
    // Select the old text, so that the new text replaces it. Otherwise a 5 typed into a quantity of 1 would order 51.
    control.select()
  }
  return null
}

export const hasFocus = (selector: string) => document.querySelector(selector) === document.activeElement

/**
 * Fills in a field for a number, date or time, because typed text could be ignored or misread there: 1500,50 as 150050.
 * Returns false for any other field. If the text is not a valid value, returns undefined, so that the action fails.
 */
export function fillNumberOrDateField({
  selector,
  text,
  number = '',
}: {
  selector: string
  text: string
  number?: string
}) {
  const field = document.querySelector<HTMLInputElement>(selector)
  if (!field?.matches(':read-write') || !/^(number|date|month|week|time)/.test(field.type)) return false
  const before = field.value
  field.value = field.type === 'number' ? number : text
  if (!field.value) {
    field.value = before
    return undefined
  }
  for (const type of ['input', 'change']) field.dispatchEvent(new Event(type, { bubbles: true }))
  return true
}
