import { memo, useEffect, useState } from 'react'
import { whenIdle } from '#base/whenIdle.ts'
import { type BlockDrawer, createBlockDrawer, drawWhole, withGrowingEnd } from './drawMarkdown.ts'
import { splitMarkdownBlocks, steadyTail } from './splitMarkdownBlocks.ts'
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
  const [drawBlocks, setDrawBlocks] = useState<BlockDrawer | undefined>(writing ? createBlockDrawer : undefined)
  if (writing && !drawBlocks) setDrawBlocks(createBlockDrawer)

  // A long text takes several frames to parse, which must not be those in which the answer closes.
  useEffect(
    () => (drawBlocks && !writing ? whenIdle(() => setDrawBlocks(undefined)) : undefined),
    [drawBlocks, writing],
  )

  const blocks = drawBlocks ? drawBlocks(splitMarkdownBlocks(writing ? steadyTail(text) : text)) : drawWhole(text)
  return <div className={writing ? 'markdown writing' : 'markdown'}>{writing ? withGrowingEnd(blocks) : blocks}</div>
})
