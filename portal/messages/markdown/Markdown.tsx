import { memo, useEffect, useState } from 'react'
import { whenIdle } from '#base/whenIdle.ts'
import { type BlockRenderer, createBlockRenderer, markGrowingBlock, renderWholeText } from './renderMarkdown.ts'
import { splitMarkdownBlocks } from './splitMarkdownBlocks.ts'
import './markdown.css'

// Exported here, because a module that is only imported on demand would be one more file to download.
export { renderPlainHtml } from './renderPlainHtml.tsx'

/**
 * Matches a last line that is shown only when it is complete: a table row, since half an amount is a wrong one, and the
 * mark of a list item, which would turn the line above it into a heading.
 */
const INCOMPLETE_LINE = /\n *(?:\|.*|- *)$/

export type MarkdownProps = {
  text: string
  /** Whether the text is still growing. */
  writing?: boolean
}

/**
 * Renders a text with Markdown. While the text is growing, only its last block is parsed again, which is fast and
 * almost always correct. When it has ended, it is parsed as a whole, as after a reload. Elements that come out the same
 * stay mounted.
 */
export const Markdown = memo(function Markdown({ text, writing = false }: MarkdownProps) {
  const [renderBlocks, setRenderBlocks] = useState<BlockRenderer | undefined>(writing ? createBlockRenderer : undefined)
  if (writing && !renderBlocks) setRenderBlocks(createBlockRenderer)

  // Parsing a long text takes several frames. Wait until the browser is idle, so that the end of the answer is not
  // delayed.
  useEffect(
    () => (renderBlocks && !writing ? whenIdle(() => setRenderBlocks(undefined)) : undefined),
    [renderBlocks, writing],
  )

  const blocks = renderBlocks
    ? renderBlocks(splitMarkdownBlocks(writing ? text.replace(INCOMPLETE_LINE, '') : text))
    : renderWholeText(text)
  return <div className={writing ? 'markdown writing' : 'markdown'}>{writing ? markGrowingBlock(blocks) : blocks}</div>
})
