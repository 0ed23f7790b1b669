// From Markdown text to the elements of its top level. They are keyed by their place in the whole text, so the same
// text gives the same elements on screen whether it is parsed block by block or at once.
import { cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react'
import parseMarkdown, { type Options } from 'react-markdown'
import remarkGfm from 'remark-gfm'
import { getLanguage, pickByLanguage } from '#locale/language.ts'
import { hexColourPlugin } from './colourCodes.ts'
import { figuresPlugin } from './figuresPlugin.ts'
import { lineBreaksPlugin } from './lineBreaksPlugin.ts'
import { markdownComponents } from './markdownComponents.tsx'
import { splitLongTable } from './splitMarkdownBlocks.ts'

type Parent = ReactElement<{ children?: ReactNode }>

/** Tables, struck text, bare addresses, task lists and footnotes: a text without their signs parses four times faster. */
const NEEDS_EXTENSIONS = /[|@]|\[[\sx^]|~~|:-|-:|:\/\/|www\./i

const PLAIN: Options = {
  remarkPlugins: [lineBreaksPlugin, hexColourPlugin, figuresPlugin],
  components: markdownComponents,
  // Links and pictures check their own addresses.
  urlTransform: (address) => address,
}

// One tilde is how people write "about", as in ~$ 5.000.
const EXTENDED: Options = {
  ...PLAIN,
  remarkPlugins: [[remarkGfm, { singleTilde: false }], lineBreaksPlugin, hexColourPlugin, figuresPlugin],
}

function parse(text: string): ReactNode[] {
  const remarkRehypeOptions = { footnoteLabel: pickByLanguage(getLanguage(), 'Notas', 'Notes', 'Notas') }
  const options = NEEDS_EXTENSIONS.test(text) ? EXTENDED : PLAIN
  const root = parseMarkdown({ ...options, remarkRehypeOptions, children: text }) as Parent
  return [root.props.children].flat().filter((node) => node && node !== '\n')
}

const childrenOf = (node: ReactNode) => (isValidElement(node) ? [(node as Parent).props.children].flat() : [])
const isTable = (node: ReactNode): node is Parent => isValidElement(node) && node.type === markdownComponents.table

type Parsed = { text: string; from: number; nodes: ReactNode[] }

/** Gives the nodes of several texts in a row, and makes anew only those of a text that has changed or moved. */
function memoizeByIndex(make: (text: string, from: number) => ReactNode[]) {
  const parsed: Parsed[] = []
  return (texts: string[], before: ReactNode[] = []) => {
    const all = [...before]
    for (const [index, text] of texts.entries()) {
      const [known, from] = [parsed[index], all.length]
      const entry = known?.text === text && known.from === from ? known : { text, from, nodes: make(text, from) }
      parsed[index] = entry
      all.push(...entry.nodes)
    }
    return all
  }
}

const keyedFrom = (from: number, nodes: ReactNode[], prefix = '') =>
  nodes.map((node, index) => (isValidElement(node) ? cloneElement(node, { key: prefix + (from + index) }) : node))

/** Marks the last block as the one that carries the writing dot. Tables and code have none. */
export function markGrowingBlock(nodes: ReactNode[]): ReactNode[] {
  const last = nodes.at(-1)
  const takesDot = isValidElement<{ 'data-growing'?: string }>(last) && typeof last.type === 'string'
  return takesDot ? nodes.with(-1, cloneElement(last, { 'data-growing': '' })) : nodes
}

export const renderWhole = (text: string) => keyedFrom(0, parse(text))

/** For a text that grows: what it gives parses only the blocks, and the rows of a long table, that are new. */
export function createBlockRenderer() {
  const renderStart = memoizeByIndex(parse)
  // Rows get the keys that the parser gives them in the whole table.
  const addRows = memoizeByIndex((text, from) => keyedFrom(from, childrenOf(childrenOf(parse(text)[0])[1]), 'tr-'))

  function renderBlock(block: string): ReactNode[] {
    const [start = '', ...further] = splitLongTable(block)
    const nodes = further.length ? renderStart([start]) : []
    const table = nodes.at(-1)
    if (!isTable(table)) return parse(block)
    const [head, body] = childrenOf(table)
    const rows = addRows(further, childrenOf(body))
    return nodes.with(-1, cloneElement(table, {}, head, cloneElement(body as Parent, {}, rows)))
  }

  return memoizeByIndex((block, from) => keyedFrom(from, renderBlock(block)))
}

export type BlockRenderer = ReturnType<typeof createBlockRenderer>
