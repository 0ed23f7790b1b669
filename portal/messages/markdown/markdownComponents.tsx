import type { Element, ElementContent } from 'hast'
import { createContext, use } from 'react'
import type { Components } from 'react-markdown'
import { asText } from '#base/values.ts'
import { safeImageSource } from '#core/safeUrls.ts'
import { AddressLink } from '../AddressLink.tsx'
import { AnswerTable, HeaderCell } from './AnswerTable.tsx'
import { CodeBlock } from './CodeBlock.tsx'
import { ColourChip } from './ColourChip.tsx'
import { isColourCode } from './colourCodes.ts'

function textOf(node: ElementContent | undefined): string {
  if (node?.type === 'element') return node.children.map(textOf).join('')
  return node?.type === 'text' ? node.value : ''
}

const elementsIn = (node: Element | undefined) => node?.children.filter((child) => child.type === 'element') ?? []
const firstIn = (node: Element | undefined) => elementsIn(node)[0]

/** In characters. A date or a state such as "A cobrar" is shorter, and in a narrow table stands in one line. */
const LONG_CELL = 10

/** A link holds no second one. */
const InLink = createContext(false)

export const markdownComponents: Components = {
  a({ node, href, title, children }) {
    // The arrow back from a footnote: other answers on the page have notes of the same name.
    if (node?.properties.dataFootnoteBackref !== undefined) return null
    return (
      <AddressLink address={href} title={title}>
        <InLink value>{children}</InLink>
      </AddressLink>
    )
  },
  img({ src, alt, title }) {
    const source = safeImageSource(src)
    const inLink = use(InLink)
    if (source) return <img src={source} alt={alt} title={title} loading="lazy" />
    if (inLink) return alt
    return (
      <AddressLink address={src} title={title}>
        {alt || src}
      </AddressLink>
    )
  },
  // The block is drawn from its text, so the `code` below is only ever asked for inline code.
  pre({ node }) {
    const language = /language-([\w+-]+)/.exec(String(firstIn(node)?.properties.className))?.[1]
    return <CodeBlock code={textOf(node).replace(/\n$/, '')} language={language} />
  },
  code({ node, children }) {
    const text = textOf(node).trim()
    return isColourCode(text) ? <ColourChip hex={text} /> : <code>{children}</code>
  },
  span({ node, children }) {
    const hex = asText(node?.properties['data-hex'])
    return isColourCode(hex) ? <ColourChip hex={hex} /> : <span>{children}</span>
  },
  table: ({ node, children }) => (
    <AnswerTable headers={elementsIn(firstIn(firstIn(node))).map(textOf)}>{children}</AnswerTable>
  ),
  th: ({ style, children }) => <HeaderCell align={style?.textAlign}>{children}</HeaderCell>,
  td: ({ node, style, children }) => (
    <td data-align={style?.textAlign} data-long={(node && textOf(node).length > LONG_CELL) || undefined}>
      {children}
    </td>
  ),
}
