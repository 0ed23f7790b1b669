import { memo, useEffect, useState } from 'react'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import {
  createIncrementalRenderer,
  type IncrementalRenderer,
  markGrowingBlock,
  renderWholeText,
} from './renderMarkdown.ts'
import { splitMarkdownBlocks } from './splitMarkdownBlocks.ts'
import './markdown.css'

// Exported here, so that the browser loads it together with the Markdown renderer instead of as one more file.
export { renderPlainHtml } from './renderPlainHtml.tsx'

/**
 * Matches an incomplete last line that must not be shown yet: a table row, since half an amount would be a wrong
 * amount, or a single "-", which would turn the line above it into a heading.
 */
const INCOMPLETE_LINE = /\n *(?:\|.*|- *)$/

export type MarkdownProps = {
  text: string
  /** Whether the text is still growing. */
  writing?: boolean
}

/**
 * Renders a text with Markdown. While the text is growing, only its last block is parsed again, which is fast. The
 * complete text is parsed once more as a whole, so that it looks the same as after a reload.
 */
export const Markdown = memo(function Markdown({ text, writing = false }: MarkdownProps) {
  const [renderBlocks, setRenderBlocks] = useState<IncrementalRenderer | undefined>(
    writing ? createIncrementalRenderer : undefined,
  )
  if (writing && !renderBlocks) setRenderBlocks(createIncrementalRenderer)

  // Parsing a long text takes several frames. Wait until the browser is idle, so that the end of the answer is not
  // delayed.
  useEffect(
    () => (renderBlocks && !writing ? runWhenIdle(() => setRenderBlocks(undefined)) : undefined),
    [renderBlocks, writing],
  )

  const blocks = renderBlocks
    ? renderBlocks(splitMarkdownBlocks(writing ? text.replace(INCOMPLETE_LINE, '') : text))
    : renderWholeText(text)
  return <div className={writing ? 'markdown writing' : 'markdown'}>{writing ? markGrowingBlock(blocks) : blocks}</div>
})
