import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'

/** Renders the Markdown text of a finding, smaller and with less spacing than an answer in the chat. */
export const FindingText = ({ text }: { text: string }) => (
  <div className="min-w-0 *:text-compact *:leading-5 [&_p]:my-0">
    <MarkdownLazy text={text} />
  </div>
)
