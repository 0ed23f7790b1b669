import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'

/** A finding's Markdown, at the size of a list and without the gaps of an answer. */
export const FindingText = ({ text }: { text: string }) => (
  <div className="min-w-0 *:text-compact *:leading-5 [&_p]:my-0">
    <MarkdownLazy text={text} />
  </div>
)
