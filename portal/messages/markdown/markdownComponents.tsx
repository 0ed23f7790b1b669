import type { Element, ElementContent } from 'hast'
import { createContext, type SyntheticEvent, use } from 'react'
import type { Components } from 'react-markdown'
import { asText } from '#base/values.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { mailRecipients } from '#core/safeUrls.ts'
import { pictureSource } from '../pictureSource.ts'
import { SafeLink } from '../SafeLink.tsx'
import { AnswerTable, HeaderCell } from './AnswerTable.tsx'
import { CodeBlock } from './CodeBlock.tsx'
import { ColourChip } from './ColourChip.tsx'
import { isColourCode } from './colourCodes.ts'

function textOf(node: ElementContent | undefined): string {
  if (node?.type === 'element') return asText(node.properties.alt) + node.children.map(textOf).join('')
  return node?.type === 'text' ? node.value : ''
}

const elementsIn = (node: Element | undefined) => node?.children.filter((child) => child.type === 'element') ?? []
const firstElementIn = (node: Element | undefined) => elementsIn(node)[0]

/**
 * In a narrow table, only cells with a longer text may wrap. Dates and states such as "A cobrar" stay on one line.
 */
const MAX_SHORT_CELL_LENGTH = 10

/** The URL of the link around an element. A link cannot contain another link. */
const LinkUrlContext = createContext('')

/** Shows the description of a picture that has failed to load. */
function showDescription({ currentTarget }: SyntheticEvent<HTMLImageElement>) {
  currentTarget.alt = currentTarget.ariaLabel ?? ''
}

export const markdownComponents: Components = {
  a({ node, href, title, children }) {
    // Omit the link from a footnote back to the text, since its target id may exist twice on a page with several
    // answers.
    if (node?.properties.dataFootnoteBackref !== undefined) return null
    // The desktop program cannot open a mail program, so show a mail address as text instead of a link.
    const address = desktopBridge() && mailRecipients(href)
    if (address !== undefined) return textOf(node).includes(address) ? children : [children, ` (${address})`]
    return (
      <SafeLink url={href} label={textOf(node)} title={title}>
        <LinkUrlContext value={asText(href)}>{children}</LinkUrlContext>
      </SafeLink>
    )
  },
  img({ src, alt, title }) {
    const source = pictureSource(src)
    const linkUrl = use(LinkUrlContext)
    // A picture can look like a card of ours, or name a bank. So show the site to which it leads.
    const host = URL.parse(linkUrl)?.host
    // The browser copies `alt` with the text around the picture, where nobody sees it. It could name another bank account.
    const picture = (
      <img key="picture" src={source} alt="" aria-label={alt} title={title} loading="lazy" onError={showDescription} />
    )
    if (source) return [picture, host && ` (${host})`]
    if (linkUrl) return alt
    return <SafeLink url={src} label={alt || asText(src)} title={title} />
  },
  // Renders a code block from its text. So `code` below is used only for inline code.
  pre({ node }) {
    const language = /language-([\w+-]+)/.exec(String(firstElementIn(node)?.properties.className))?.[1]
    return <CodeBlock code={textOf(node).replace(/\n$/, '')} language={language} />
  },
  code({ node }) {
    const text = textOf(node).trim()
    // In a table, a gap of no-break spaces could push the rest of a formula out of sight.
    return isColourCode(text) ? <ColourChip hex={text} /> : <code>{text.replace(/\s+/g, ' ')}</code>
  },
  span({ node, children }) {
    const hex = asText(node?.properties['data-hex'])
    return isColourCode(hex) ? <ColourChip hex={hex} /> : <span>{children}</span>
  },
  table: ({ node, children }) => (
    <AnswerTable headers={elementsIn(firstElementIn(firstElementIn(node))).map(textOf)}>{children}</AnswerTable>
  ),
  th: ({ style, children }) => <HeaderCell align={style?.textAlign}>{children}</HeaderCell>,
  td: ({ node, style, children }) => (
    <td data-align={style?.textAlign} data-long={(node && textOf(node).length > MAX_SHORT_CELL_LENGTH) || undefined}>
      {children}
    </td>
  ),
}
