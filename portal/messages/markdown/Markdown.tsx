import { memo, useState } from 'react'
import ReactMarkdown, { type Options } from 'react-markdown'
import remarkGfm from 'remark-gfm'
import { hexColourPlugin } from './colourCodes.ts'
import { figuresPlugin } from './figuresPlugin.ts'
import { markdownComponents } from './markdownComponents.tsx'
import { hasDefinitions, splitMarkdownBlocks, steadyTail } from './splitMarkdownBlocks.ts'
import './markdown.css'

export type MarkdownProps = {
  text: string
  /** The text is still growing. */
  writing?: boolean
}

/** Tables, struck text, bare addresses, task lists and footnotes: a text without their signs parses four times faster. */
const NEEDS_EXTENSIONS = /[|@[]|~~|:-|-:|:\/\/|www\./i

const PLAIN: Options = {
  remarkPlugins: [hexColourPlugin, figuresPlugin],
  components: markdownComponents,
  // Links and pictures check their own addresses.
  urlTransform: (address) => address,
}

// One tilde is how people write "about", as in ~$ 5.000.
const EXTENDED: Options = {
  ...PLAIN,
  remarkPlugins: [[remarkGfm, { singleTilde: false }], hexColourPlugin, figuresPlugin],
}

const Block = memo(function Block({ text }: { text: string }) {
  return <ReactMarkdown {...(NEEDS_EXTENSIONS.test(text) ? EXTENDED : PLAIN)}>{text}</ReactMarkdown>
})

/** While a text grows only its last block is parsed again. It keeps its blocks afterwards, so nothing is redrawn. */
export const Markdown = memo(function Markdown({ text, writing = false }: MarkdownProps) {
  const [grew, setGrew] = useState(writing)
  if (writing && !grew) setGrew(true)
  const inBlocks = writing || (grew && !hasDefinitions(text))
  const blocks = inBlocks ? splitMarkdownBlocks(writing ? steadyTail(text) : text) : [text]
  return (
    <div className={writing ? 'markdown writing' : 'markdown'}>
      {blocks.map((block, position) => (
        <Block key={position} text={block} />
      ))}
    </div>
  )
})
