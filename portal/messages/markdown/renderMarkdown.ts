// Turns Markdown into React elements. The key of each top-level element is its position in the whole text. So the
// elements stay mounted when a text that was parsed in blocks is later parsed as a whole.
import { cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react'
import parseMarkdown, { type Options } from 'react-markdown'
import remarkGfm from 'remark-gfm'
import { getLanguage, pickByLanguage } from '#locale/language.ts'
import { hexColourPlugin } from './colourCodes.ts'
import { formatNumbersPlugin } from './formatNumbersPlugin.ts'
import { lineBreaksPlugin } from './lineBreaksPlugin.ts'
import { listNumbersPlugin } from './listNumbersPlugin.ts'
import { markdownComponents } from './markdownComponents.tsx'
import { multiplicationPlugin } from './multiplicationPlugin.ts'
import { splitLongTable } from './splitMarkdownBlocks.ts'

type ParentElement = ReactElement<{ children?: ReactNode }>

/**
 * Matches syntax that only the extended parser knows: tables, strikethrough, plain URLs, task lists and footnotes.
 * Without the extensions, a text is parsed four times faster.
 */
const NEEDS_EXTENSIONS = /[|@]|\[[\sx^]|~~|:-|-:|:\/\/|www\./i

const TREE_PLUGINS = [lineBreaksPlugin, listNumbersPlugin, multiplicationPlugin, hexColourPlugin, formatNumbersPlugin]

const PLAIN_OPTIONS: Options = {
  remarkPlugins: TREE_PLUGINS,
  components: markdownComponents,
  // The components for links and pictures check their URLs themselves.
  urlTransform: (url) => url,
}

// A single tilde means "about", as in ~$ 5.000, and not strikethrough.
export const EXTENDED_OPTIONS: Options = {
  ...PLAIN_OPTIONS,
  remarkPlugins: [[remarkGfm, { singleTilde: false }], ...TREE_PLUGINS],
}

export const createFootnoteOptions = () => ({ footnoteLabel: pickByLanguage(getLanguage(), 'Notas', 'Notes', 'Notas') })

function parseMarkdownToNodes(text: string): ReactNode[] {
  const remarkRehypeOptions = createFootnoteOptions()
  const options = NEEDS_EXTENSIONS.test(text) ? EXTENDED_OPTIONS : PLAIN_OPTIONS
  const root = parseMarkdown({ ...options, remarkRehypeOptions, children: text }) as ParentElement
  return [root.props.children].flat().filter((node) => node && node !== '\n')
}

const childNodesOf = (node: ReactNode) => (isValidElement(node) ? [(node as ParentElement).props.children].flat() : [])
const isTable = (node: ReactNode): node is ParentElement =>
  isValidElement(node) && node.type === markdownComponents.table

type ParsedText = { text: string; from: number; nodes: ReactNode[] }

/**
 * Returns a function that converts a list of texts to one list of nodes. Texts that have neither changed nor moved
 * since the last call are not converted again.
 */
function memoizeNodesByIndex(createNodes: (text: string, from: number) => ReactNode[]) {
  const parsed: ParsedText[] = []
  return (texts: string[], before: ReactNode[] = []) => {
    const all = [...before]
    for (const [index, text] of texts.entries()) {
      const [known, from] = [parsed[index], all.length]
      const entry = known?.text === text && known.from === from ? known : { text, from, nodes: createNodes(text, from) }
      parsed[index] = entry
      all.push(...entry.nodes)
    }
    return all
  }
}

/** Sets the key of each element to its position in the whole text. `from` is the position of the first element. */
const setSequentialKeys = (from: number, nodes: ReactNode[], prefix = '') =>
  nodes.map((node, index) => (isValidElement(node) ? cloneElement(node, { key: prefix + (from + index) }) : node))

/**
 * Marks the last block, which then shows a dot at its end while the answer is being written. Tables and code blocks
 * have no dot.
 */
export function markGrowingBlock(nodes: ReactNode[]): ReactNode[] {
  const last = nodes.at(-1)
  const takesDot = isValidElement<{ 'data-growing'?: string }>(last) && typeof last.type === 'string'
  return takesDot ? nodes.with(-1, cloneElement(last, { 'data-growing': '' })) : nodes
}

export const renderWholeText = (text: string) => setSequentialKeys(0, parseMarkdownToNodes(text))

/** Returns a function that renders a growing text. It parses only new blocks, and only the new rows of a long table. */
export function createIncrementalRenderer() {
  const renderStart = memoizeNodesByIndex(parseMarkdownToNodes)
  // Use the keys that the rows would have if the whole table was parsed at once, so that the rows stay mounted.
  const addRows = memoizeNodesByIndex((text, from) =>
    setSequentialKeys(from, childNodesOf(childNodesOf(parseMarkdownToNodes(text)[0])[1]), 'tr-'),
  )

  function renderBlock(block: string): ReactNode[] {
    const [start = '', ...further] = splitLongTable(block)
    const nodes = further.length ? renderStart([start]) : []
    const table = nodes.at(-1)
    if (!isTable(table)) return parseMarkdownToNodes(block)
    const [head, body] = childNodesOf(table)
    const rows = addRows(further, childNodesOf(body))
    return nodes.with(-1, cloneElement(table, {}, head, cloneElement(body as ParentElement, {}, rows)))
  }

  return memoizeNodesByIndex((block, from) => setSequentialKeys(from, renderBlock(block)))
}

export type IncrementalRenderer = ReturnType<typeof createIncrementalRenderer>
