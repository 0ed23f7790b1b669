/*
 * Starts the measurement once per page, as soon as the document is parsed. The visitor's choice
 * lives in `consent`, and `mayTrack` combines it with the cookie and the browser's opt-out signals
 * for the entry cookie, the event queue and the listeners. A choice in the banner goes through
 * `setPreference`, which saves it and repeats the page view.
 */
import { showBanner } from './banner.ts'
import { type Consent, readConsent, rememberEntry, saveConsent } from './cookies.ts'
import { createMeasurement } from './measurement.ts'
import { recordPageEvents } from './recordPageEvents.ts'
import { hasDomainLabel } from './siteHosts.ts'

declare global {
  interface Window {
    /** Exists on pages that include the measurement script. */
    gallimantraMetrics?: { preferences(): void; flush(): void; formError(): void }
    __gallimantraMetricsLoaded?: boolean
    __gallimantraMetricsTest?: boolean
  }
  interface Navigator {
    globalPrivacyControl?: boolean
  }
}

function startMetrics() {
  const test = Boolean(
    window.__gallimantraMetricsTest || navigator.webdriver || /__e2e|seo-audit|seomator/.test(location.search),
  )
  const browserOptsOut = navigator.doNotTrack === '1' || Boolean(navigator.globalPrivacyControl)
  let consent = readConsent()
  // Read the cookie each time, because the visitor may have declined in another tab.
  const mayTrack = () => consent === 'all' && readConsent() !== 'essential' && !browserOptsOut
  const measurement = createMeasurement(mayTrack, test)

  function setPreference(choice: Consent) {
    // The variable and the cookie must both change before `mayTrack` is called below. It requires
    // 'all' in the variable, and a cookie that still says 'essential' would veto it.
    consent = choice
    saveConsent(choice)
    if (!test) rememberEntry(mayTrack())
    measurement.repeatPageView({ dropPending: choice === 'essential' })
  }

  function showPreference() {
    document.getElementById('cookieConsent')?.style.setProperty('display', 'none')
    if (!consent && !browserOptsOut) showBanner(setPreference)
  }

  function begin() {
    if (!test) rememberEntry(mayTrack())
    measurement.beginPage()
    showPreference()
    recordPageEvents(measurement, mayTrack)
  }

  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', begin)
  else begin()

  window.gallimantraMetrics = {
    preferences() {
      // Clearing the choice lets the banner appear again. Until the visitor chooses, `mayTrack`
      // returns false.
      consent = undefined
      showPreference()
    },
    flush: measurement.flush,
    formError: () => measurement.sendNow('form_error'),
  }
}

// Embedded frames, repeated inclusions of the script and hosts with the label `admin` are skipped.
if (window.top === window && !window.__gallimantraMetricsLoaded && !hasDomainLabel(location.hostname, 'admin')) {
  window.__gallimantraMetricsLoaded = true
  startMetrics()
}
