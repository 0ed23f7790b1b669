/*
 * Shows plain text in two ways: as a clipped picture of a window with the first lines, and as a
 * complete block that the reader can scroll.
 */
import { classNames } from '#core/ui/classNames.ts'
import './previews.css'

/**
 * The limit goes to `split`, which drops the remaining lines: a text of 1000 lines gives 24
 * elements.
 */
const MAX_INLINE_LINES = 24

export function TextPreview({ texto }: { texto: string }) {
  // The box has a fixed height and clips what doesn't fit. Both \n and \r\n end a line, so no
  // stray \r stays in the text, and an empty line keeps its height through `h-5`.
  return (
    <div className="text-window h-80 overflow-hidden px-4 font-mono text-caption leading-5">
      <div className="flex gap-1.5 py-3.5 *:size-2.5 *:rounded-full">
        <span className="bg-[#f0655b]" />
        <span className="bg-[#f2b63c]" />
        <span className="bg-[#45b854]" />
      </div>
      {texto.split(/\r?\n/, MAX_INLINE_LINES).map((line, index) => (
        <div key={index} className="h-5 overflow-hidden text-ellipsis whitespace-pre">
          {line}
        </div>
      ))}
    </div>
  )
}

/** A whole text in a scrolling box. `className` must limit its height. */
export function TextBlock({ text, wrap, className }: { text: string; wrap?: boolean; className: string }) {
  // Without `wrap`, long lines keep their length and the box scrolls sideways.
  return (
    <pre
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
      tabIndex={0}
      className={classNames(
        'overflow-auto rounded-control border bg-surface p-3 font-mono text-caption leading-5',
        wrap && 'wrap-anywhere whitespace-pre-wrap',
        className,
      )}
    >
      {text}
    </pre>
  )
}
