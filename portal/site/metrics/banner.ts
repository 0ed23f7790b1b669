/*
 * Asks the visitor for a measurement choice and reports it through a callback. The banner brings
 * its own styles, and storing the answer is left to the caller.
 */
import style from './banner.css?inline'
import type { Consent } from './cookies.ts'

const ID = 'gallimantra-measure-preference'
const QUESTION =
  'Podemos medir tu recorrido entre los sitios de Gallimantra para mejorarlos. Si elegís solo lo esencial, contamos páginas sin identificar tu navegador.'

/**
 * Sets DOM properties, not attributes, so text is never parsed as HTML and a function can be the
 * click handler.
 */
const createElement = <Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]>,
) => Object.assign(document.createElement(tag), properties)

export function showBanner(onChoice: (choice: Consent) => void) {
  // If a banner is already open, the new callback is dropped as well.
  if (document.getElementById(ID)) return
  const banner = createElement('section', { id: ID, ariaLabel: 'Medición de nuestros sitios' })
  function button(textContent: string, choice: Consent, ariaLabel: string | null = null) {
    // The banner goes first, so it is gone even if the callback throws.
    function onclick() {
      banner.remove()
      onChoice(choice)
    }
    return createElement('button', { type: 'button', textContent, ariaLabel, onclick })
  }
  // Closing with the cross counts as the essential choice, not as consent.
  banner.append(
    createElement('style', { textContent: style }),
    createElement('p', { textContent: QUESTION }),
    button('Aceptar medición', 'all'),
    button('Solo esenciales', 'essential'),
    button('×', 'essential', 'Cerrar y usar solo lo esencial'),
  )
  document.body.append(banner)
}
