import { memo, useEffect, useState } from 'react'
import { whenIdle } from '#base/whenIdle.ts'
import { type BlockRenderer, createBlockRenderer, markGrowingBlock, renderWhole } from './renderMarkdown.ts'
import { hideIncompleteEnd, splitMarkdownBlocks } from './splitMarkdownBlocks.ts'
import './markdown.css'

export type MarkdownProps = {
  text: string
  /** The text is still growing. */
  writing?: boolean
}

/**
 * While a text grows only its last block is parsed again, which is quick and nearly always right. Once it has ended it
 * is parsed whole, as after a reload; what comes out the same stays on screen untouched.
 */
export const Markdown = memo(function Markdown({ text, writing = false }: MarkdownProps) {
  const [renderBlocks, setRenderBlocks] = useState<BlockRenderer | undefined>(writing ? createBlockRenderer : undefined)
  if (writing && !renderBlocks) setRenderBlocks(createBlockRenderer)

  // A long text takes several frames to parse, which must not be those in which the answer closes.
  useEffect(
    () => (renderBlocks && !writing ? whenIdle(() => setRenderBlocks(undefined)) : undefined),
    [renderBlocks, writing],
  )

  const blocks = renderBlocks
    ? renderBlocks(splitMarkdownBlocks(writing ? hideIncompleteEnd(text) : text))
    : renderWhole(text)
  return <div className={writing ? 'markdown writing' : 'markdown'}>{writing ? markGrowingBlock(blocks) : blocks}</div>
})
