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

const SERIES_COLORS = ['blue', 'orange', 'green', 'amber', 'pink', 'forest', 'violet', 'red', 'previous']

function createDiagramConfig() {
  const root = document.documentElement
  const style = getComputedStyle(root)
  const cssColor = (name: string) => style.getPropertyValue(`--color-${name}`).trim()
  const series = SERIES_COLORS.map((name) => cssColor(`chart-${name}`))
  const fontFamily = style.getPropertyValue('--font-sans')
  const themeVariables = {
    darkMode: root.dataset.brivokTheme === 'dark',
    fontFamily,
    fontSize: '13px',
    background: cssColor('surface'),
    primaryColor: cssColor('accent-soft'),
    primaryBorderColor: cssColor('accent-soft'),
    primaryTextColor: cssColor('ink'),
    secondaryColor: cssColor('soft'),
    tertiaryColor: cssColor('soft'),
    edgeLabelBackground: cssColor('surface'),
    lineColor: cssColor('muted'),
    textColor: cssColor('ink'),
    // By default, the slices of a pie have colors derived from those above, which hardly differ. The tenth slice skips
    // the color of the first one, since they are neighbors in a pie of ten.
    ...Object.fromEntries([...series, ...series.slice(1)].map((color, index) => [`pie${index + 1}`, color])),
    pieSectionTextColor: 'black',
    plotColorArray: series,
  }
  return { theme: 'base', look: 'classic', fontFamily, themeVariables } as const
}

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

/** Returns the diagram as SVG, in the colors of the current theme. */
export async function renderDiagram(id: string, code: string): Promise<Diagram> {
  // On a phone, lay out a wide flowchart from top to bottom. Shrunk to the screen, it would be unreadable.
  const availableWidth = innerWidth < 768 ? innerWidth : undefined
  const { svg, width, diagramType } = await mermaid.render(id, code, { config: createDiagramConfig(), availableWidth })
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
