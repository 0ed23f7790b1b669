// Never import this file statically: it includes the diagram library.
import mermaid from 'mermaid'
import { safeImageSource } from '#core/safeUrls.ts'

/** The smallest scale to which a diagram shrinks to fit. */
const MIN_FITTING_SCALE = 0.55
/** The scale of a diagram that would have to shrink further. It scrolls, so its letters can be larger. */
const SCROLLING_SCALE = 0.65
/** The charts among the diagrams. They always shrink to fit, since a pie would otherwise lose its legend on a phone. */
const CHART = /^(pie|xychart|radar|sankey|treemap)/

mermaid.initialize({ startOnLoad: false, securityLevel: 'strict', suppressErrorRendering: true, linkSchemes: [] })

export type Diagram = {
  svg: string
  /** The pictures from other hosts, which are not shown: their labels by URL. */
  blockedPictures: Map<string, string>
}

/** Removes links and unchecked pictures. The library allows links to our own site, and pictures from any host. */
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

/** Returns the diagram as SVG, dark in the dark theme. */
export async function renderDiagram(id: string, code: string): Promise<Diagram> {
  // On a phone, lay out a wide flowchart from top to bottom. Shrunk to the screen, it would be unreadable.
  const availableWidth = innerWidth < 768 ? innerWidth : undefined
  const theme = document.documentElement.dataset.brivokTheme === 'dark' ? 'dark' : 'neutral'
  const { svg, width, diagramType } = await mermaid.render(id, code, { config: { theme }, availableWidth })
  // Inside a template element, nothing is loaded yet.
  const template = document.createElement('template')
  template.innerHTML = svg
  const blockedPictures = removeUnsafeUrls(template.content)
  if (!CHART.test(diagramType)) {
    // 100% is the available width. The difference is negative if the diagram fits, and then there is no minimum.
    const minWidth = `clamp(0px, (${MIN_FITTING_SCALE * width}px - 100%) * 1000, ${SCROLLING_SCALE * width}px)`
    template.content.querySelector('svg')?.style.setProperty('min-width', minWidth)
  }
  return { svg: template.innerHTML, blockedPictures }
}
