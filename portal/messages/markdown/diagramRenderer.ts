// Brings the library with it: never import it statically.
import mermaid from 'mermaid'
import { safeImageSource } from '#core/safeUrls.ts'

mermaid.initialize({ startOnLoad: false, securityLevel: 'strict', suppressErrorRendering: true, linkSchemes: [] })

function portalLook() {
  const root = document.documentElement
  const style = getComputedStyle(root)
  const colour = (name: string) => style.getPropertyValue(`--color-${name}`).trim()
  const fontFamily = style.getPropertyValue('--font-sans')
  const themeVariables = {
    darkMode: root.dataset.brivokTheme === 'dark',
    fontFamily,
    fontSize: '13px',
    background: colour('surface'),
    primaryColor: colour('accent-soft'),
    primaryBorderColor: colour('accent-soft'),
    primaryTextColor: colour('ink'),
    secondaryColor: colour('soft'),
    tertiaryColor: colour('soft'),
    edgeLabelBackground: colour('surface'),
    lineColor: colour('muted'),
    textColor: colour('ink'),
  }
  return { theme: 'base', look: 'classic', fontFamily, themeVariables } as const
}

export type Diagram = {
  svg: string
  /** The pictures from other hosts, which are not drawn: the label of each by its address. */
  blockedPictures: Map<string, string>
}

/** The renderer lets through links into our own site, and pictures from anywhere. A template fetches nothing. */
function withCheckedAddresses(svg: string): Diagram {
  const blockedPictures: Diagram['blockedPictures'] = new Map()
  const template = document.createElement('template')
  template.innerHTML = svg
  for (const link of template.content.querySelectorAll('a')) link.replaceWith(...link.childNodes)
  for (const picture of template.content.querySelectorAll('image')) {
    const address = picture.href.baseVal
    const source = safeImageSource(address)
    if (source) picture.href.baseVal = source
    else {
      blockedPictures.set(address, picture.parentElement?.textContent || address)
      picture.remove()
    }
  }
  return { svg: template.innerHTML, blockedPictures }
}

/** The diagram as SVG markup, in the colours of the present theme. */
export async function renderDiagram(id: string, code: string): Promise<Diagram> {
  // On a phone a wide flow turns downwards, where shrinking it would make it unreadable.
  const availableWidth = innerWidth < 768 ? innerWidth : undefined
  const { svg } = await mermaid.render(id, code, { config: portalLook(), availableWidth })
  return withCheckedAddresses(svg)
}
