// Never import this file statically: it includes the diagram library.
import mermaid from 'mermaid'
import { safeImageSource } from '#core/safeUrls.ts'

/** A diagram that is too wide shrinks until it fits, but not below this scale. */
const MIN_FITTING_SCALE = 0.55
/**
 * The scale of a diagram that is still too wide at `MIN_FITTING_SCALE`. Such a diagram scrolls sideways, so its text
 * can be larger.
 */
const SCROLLING_SCALE = 0.65
/**
 * Matches diagrams that are charts. They always shrink until they fit. Otherwise the legend of a pie chart would be out
 * of view on a phone.
 */
const CHART = /^(pie|xychart|radar|sankey|treemap)/

mermaid.initialize({ startOnLoad: false, securityLevel: 'strict', suppressErrorRendering: true, linkSchemes: [] })

export type Diagram = {
  svg: string
  /**
   * The pictures that are not shown because their host is not allowed. The keys are the URLs, the values are the
   * labels.
   */
  blockedPictures: Map<string, string>
}

/**
 * Removes links and unsafe pictures. The diagram library itself would allow links to our own site, and pictures from
 * any host.
 */
function removeUnsafeUrls(content: DocumentFragment) {
  const blockedPictures: Diagram['blockedPictures'] = new Map()
  for (const link of content.querySelectorAll('a')) link.replaceWith(...link.childNodes)
  for (const picture of content.querySelectorAll('image')) {
    const url = picture.href.baseVal
    const source = safeImageSource(url)
    if (source) picture.href.baseVal = source
    else {
      blockedPictures.set(url, picture.parentElement?.textContent || url)
      picture.remove()
    }
  }
  return blockedPictures
}

/** Returns the diagram as SVG, with dark colors in the dark theme. */
export async function renderDiagram(id: string, code: string): Promise<Diagram> {
  // On a phone, lay out a wide flowchart from top to bottom. If it was only made smaller, its text would be unreadable.
  const availableWidth = innerWidth < 768 ? innerWidth : undefined
  const theme = document.documentElement.dataset.brivokTheme === 'dark' ? 'dark' : 'neutral'
  const { svg, width, diagramType } = await mermaid.render(id, code, { config: { theme }, availableWidth })
  // Inside a template element, the browser does not load any pictures yet.
  const template = document.createElement('template')
  template.innerHTML = svg
  const blockedPictures = removeUnsafeUrls(template.content)
  // A diagram can set any class name. With one of ours, it could show another bank account on paper than on the screen.
  for (const element of template.content.querySelectorAll('[class]')) element.removeAttribute('class')
  if (!CHART.test(diagramType)) {
    // 100% is the available width. If the diagram fits at `MIN_FITTING_SCALE`, the difference is negative, and `clamp`
    // returns 0. Otherwise `clamp` returns the width at `SCROLLING_SCALE`.
    const minWidth = `clamp(0px, (${MIN_FITTING_SCALE * width}px - 100%) * 1000, ${SCROLLING_SCALE * width}px)`
    template.content.querySelector('svg')?.style.setProperty('min-width', minWidth)
  }
  return { svg: template.innerHTML, blockedPictures }
}
