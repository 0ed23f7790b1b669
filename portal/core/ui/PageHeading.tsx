import { type ComponentProps, useEffect, useRef } from 'react'

declare global {
  interface Document {
    ariaNotify?(announcement: string): void
  }
}

/** The id of the page's heading. */
export const PAGE_HEADING_ID = 'page-name'

/**
 * The page's heading. Also sets the document's title, which the tab, the history and printed files show, and announces
 * it to screen readers, because changing the screen loads no page.
 */
export function PageHeading(props: ComponentProps<'h1'>) {
  const heading = useRef<HTMLHeadingElement>(null)
  // Run after every render, because the heading may contain elements whose text changes.
  useEffect(() => {
    const name = heading.current?.textContent ?? ''
    const title = `${name} | BRIVOK AI`
    if (document.title === title) return
    document.title = title
    document.ariaNotify?.(name)
  })
  // Reset the title, because the next page may have no heading yet.
  useEffect(
    () => () => {
      document.title = 'BRIVOK AI'
    },
    [],
  )
  return <h1 ref={heading} id={PAGE_HEADING_ID} {...props} />
}
