/*
 * Brings the connector page to life: it wires the copy buttons and the tabs that the server
 * rendered. Clicks, arrow keys and the fragment in the URL all go through one function, which
 * keeps tabs, panels and address in step.
 */
import { getElement } from '../getElement.ts'

const SUCCESS_SHOWN_MS = 1800
const ARROW_STEPS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }

for (const button of document.querySelectorAll<HTMLElement>('[data-copiar]')) {
  // Read before any click, so that a second click during the confirmation can't save "¡Copiado!"
  // as the label.
  const label = button.textContent
  let timer: number | undefined
  button.addEventListener('click', async () => {
    try {
      await navigator.clipboard.writeText(button.dataset.copiar ?? '')
    } catch {
      // When the browser refuses the copy, the label stays, so nothing claims success.
      return
    }
    button.textContent = '¡Copiado!'
    // Restarts the full 1.8 seconds after a repeated click.
    clearTimeout(timer)
    timer = window.setTimeout(() => button.replaceChildren(label), SUCCESS_SHOWN_MS)
  })
}

const tabs = [...document.querySelectorAll<HTMLElement>('[role=tab]')]

/** Selects a tab and shows its panel. */
function elegir(chosen: HTMLElement) {
  for (const tab of tabs) {
    tab.ariaSelected = String(tab === chosen)
    tab.tabIndex = tab === chosen ? 0 : -1
    getElement(`#${tab.getAttribute('aria-controls')}`).hidden = tab !== chosen
  }
  try {
    // Replaces the current history entry, so Back doesn't step through tabs. "t-dev" becomes
    // "#dev".
    history.replaceState(history.state, '', `#${chosen.id.slice('t-'.length)}`)
  } catch {
    // Ignore the error. The tab is shown, only its name is missing in the URL.
  }
}

for (const [index, tab] of tabs.entries()) {
  tab.addEventListener('click', () => elegir(tab))
  tab.addEventListener('keydown', ({ key }) => {
    const step = ARROW_STEPS[key]
    // Wraps at both ends. With four tabs, left from 0 gives -1, which at() reads as the last, and
    // right from 3 gives 0. Other keys have no step.
    const next = step && tabs.at((index + step) % tabs.length)
    if (!next) return
    elegir(next)
    next.focus()
  })
}

/**
 * An absent or unknown fragment matches no tab and leaves the first one selected.
 */
const tabInUrl = tabs.find(({ id }) => id === `t-${location.hash.slice(1)}`)
if (tabInUrl) elegir(tabInUrl)
