/*
 * Translates browser events into calls of the measurement: clicks, form activity, scrolling,
 * visibility and changes of the path. Nothing here removes the listeners or restores the history
 * methods, so call it once per page load, after `beginPage` has set the first path.
 */
import { actionFor } from './linkCategory.ts'
import type { Measurement } from './measurement.ts'

const HEARTBEAT_MS = 30_000

const findTargetAncestor = ({ target }: Event, selector: string) =>
  target instanceof Element ? target.closest(selector) : null

export function recordPageEvents(measurement: Measurement, mayTrack: () => boolean) {
  // Listen in the capture phase, so that events are measured even if the page stops their propagation.
  const listen = (type: string, listener: (event: Event) => void) =>
    document.addEventListener(type, listener, { capture: true, passive: true })
  const startedForms = new WeakSet<Element>()

  listen('click', (event) => {
    const url = findTargetAncestor(event, 'a[href]')?.getAttribute('href')
    if (url != null) measurement.queue('click', { action: actionFor(url, location.href) })
  })
  listen('focusin', (event) => {
    const form = findTargetAncestor(event, 'form')
    // `focusin` fires for every field, but a form counts as started only once.
    if (!form || startedForms.has(form)) return
    startedForms.add(form)
    measurement.queue('form_start')
  })
  listen('submit', () => measurement.sendNow('form_attempt'))
  listen('invalid', (event) => findTargetAncestor(event, 'form') && measurement.queue('form_error'))
  listen('scroll', measurement.recordScrollDepth)
  listen('visibilitychange', () => (document.hidden ? measurement.sendVisibleTime() : measurement.restartVisibleTime()))
  addEventListener('pagehide', measurement.sendVisibleTime)
  // Long visits are reported in slices of about 30 seconds, so little time is lost if the last
  // report fails.
  setInterval(() => !document.hidden && mayTrack() && measurement.sendVisibleTime(), HEARTBEAT_MS)

  addEventListener('popstate', measurement.beginPage)
  for (const operation of ['pushState', 'replaceState'] as const) {
    const change = history[operation].bind(history)
    history[operation] = (...args) => {
      // The change must come first, because `beginPage` compares the new `location.pathname` with
      // the old one.
      change(...args)
      measurement.beginPage()
    }
  }
}
