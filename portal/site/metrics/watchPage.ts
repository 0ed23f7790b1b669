/*
 * Passes document and history events to a measurement. Link clicks are reduced to a category, a
 * form's start is reported once, and each change of the address leads to `beginPage`, which itself
 * ignores an unchanged path.
 */
import { actionFor } from './linkCategory.ts'
import type { Measurement } from './measurement.ts'

const HEARTBEAT_MS = 30_000

const around = ({ target }: Event, selector: string) => (target instanceof Element ? target.closest(selector) : null)

export function watchPage(measurement: Measurement, allowed: () => boolean) {
  // Listen in the capture phase, so that a page that stops its events is measured too.
  const on = (type: string, listener: (event: Event) => void) =>
    document.addEventListener(type, listener, { capture: true, passive: true })
  // The set holds the forms weakly, so forms removed from the page can still be garbage collected.
  const startedForms = new WeakSet<Element>()

  on('click', (event) => {
    // The attribute is the raw text and may be relative, so `actionFor` also gets the page's URL
    // as the base.
    const address = around(event, 'a[href]')?.getAttribute('href')
    if (address != null) measurement.queue('click', { action: actionFor(address, location.href) })
  })
  on('focusin', (event) => {
    const form = around(event, 'form')
    if (!form || startedForms.has(form)) return
    startedForms.add(form)
    measurement.queue('form_start')
  })
  on('submit', () => measurement.sendNow('form_attempt'))
  // `invalid` does not bubble, so only the capture phase brings it to the document. It fires for
  // each failing field.
  on('invalid', (event) => around(event, 'form') && measurement.queue('form_error'))
  on('scroll', measurement.scrolled)
  on('visibilitychange', () => (document.hidden ? measurement.engagement() : measurement.shownAgain()))
  addEventListener('pagehide', measurement.engagement)
  setInterval(() => !document.hidden && allowed() && measurement.engagement(), HEARTBEAT_MS)

  addEventListener('popstate', measurement.beginPage)
  for (const operation of ['pushState', 'replaceState'] as const) {
    const change = history[operation].bind(history)
    history[operation] = (...args) => {
      change(...args)
      measurement.beginPage()
    }
  }
}
