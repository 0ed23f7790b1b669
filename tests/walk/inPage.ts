// Each function is sent to the page as text, so it can use nothing else from this file.
import type axeCore from 'axe-core'

declare const axe: typeof axeCore

/** Waits for the next paint, and returns whether a placeholder is still visible or an animation is running. */
export async function isStillLoading() {
  await document.fonts.ready
  await new Promise((painted) => requestAnimationFrame(() => requestIdleCallback(painted, { timeout: 500 })))
  // A placeholder below the window may belong to a widget that loads only when it is visible.
  const isVisible = (shape: Element) => shape.checkVisibility() && shape.getBoundingClientRect().top < innerHeight
  const willEnd = ({ effect, playState }: Animation) =>
    playState === 'running' && Number(effect?.getComputedTiming().endTime) < 3000
  return (
    !document.querySelector('main') ||
    document.getAnimations().some(willEnd) ||
    [...document.querySelectorAll('[data-skeleton]')].some(isVisible)
  )
}

/** Returns every text that users see or hear. The texts of neighbors stay separate. */
export function listTextsOnPage() {
  const texts: string[] = []
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) texts.push(walker.currentNode.textContent ?? '')
  for (const name of ['aria-label', 'title', 'placeholder', 'alt'])
    for (const element of document.querySelectorAll(`[${name}]`)) texts.push(element.getAttribute(name) ?? '')
  return texts
}

export async function findAccessibilityProblems(withContrast: boolean) {
  const { violations } = await axe.run(document.querySelector('[role=dialog]') ?? document, {
    resultTypes: ['violations'],
    // Pages that the server creates are not part of the portal, and do not respond to this library.
    iframes: false,
    preload: false,
    rules: { 'color-contrast': { enabled: withContrast }, 'label-content-name-mismatch': { enabled: true } },
  })
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, help, nodes }) => {
      const places = nodes.slice(0, 3).map(({ html, any }) => `\n    ${html.slice(0, 240)} ${any[0]?.message ?? ''}`)
      return `accessibility: ${help} (${id}, ${nodes.length}×)${places.join('')}`
    })
}

/**
 * Finds pages that scroll sideways. A page is any element that is as wide as the window and fills half its height,
 * because the document itself never scrolls. Elements that are meant to scroll (`shadeScrollEdges`) do not count.
 */
export function findSidewaysScrolling() {
  const clips = (box: Element) => getComputedStyle(box).overflowX !== 'visible'
  const isPage = (box: Element) => box.clientWidth >= innerWidth - 20 && box.clientHeight >= innerHeight / 2

  function findElementBeyond(box: Element, edge: number): Element | undefined {
    for (const child of box.children) {
      const found = child.getBoundingClientRect().right > edge ? child : !clips(child) && findElementBeyond(child, edge)
      if (found) return found
    }
  }

  return [...(document.querySelector('[role=dialog]') ?? document).querySelectorAll(':not([data-side-scroll])')]
    .filter((box) => isPage(box) && box.scrollWidth > box.clientWidth + 1)
    .filter((box) => clips(box) || box === document.documentElement)
    .map((box) => {
      const culprit = findElementBeyond(box, box.getBoundingClientRect().right + 1) ?? box
      return `scrolls sideways by ${box.scrollWidth - box.clientWidth} px: ${culprit.outerHTML.slice(0, 240)}`
    })
}
