import { type ComponentProps, useEffect, useRef } from 'react'

declare global {
  interface Document {
    ariaNotify?(announcement: string): void
  }
}

/** The heading's id. */
export const PAGE_HEADING_ID = 'page-name'

/** Names the page: in its tab, in the history and on printed files, and aloud, since a change of screen loads no page. */
export function PageHeading(props: ComponentProps<'h1'>) {
  const heading = useRef<HTMLHeadingElement>(null)
  // At each drawing: some titles are more than a string.
  useEffect(() => {
    const name = heading.current?.textContent ?? ''
    const title = `${name} | BRIVOK AI`
    if (document.title === title) return
    document.title = title
    document.ariaNotify?.(name)
  })
  // What comes next may have no heading yet.
  useEffect(
    () => () => {
      document.title = 'BRIVOK AI'
    },
    [],
  )
  return <h1 ref={heading} id={PAGE_HEADING_ID} {...props} />
}
