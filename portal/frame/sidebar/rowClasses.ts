const CURRENT = 'aria-[current=page]:bg-surface aria-[current=page]:shadow-card'

/**
 * The styles that the sidebar's links and buttons share. The link to the current page is a white card on the gray
 * background.
 */
export const rowClasses = {
  square: `relative grid size-10 shrink-0 place-items-center rounded-xl text-ink/80 transition-colors hover:bg-hover aria-[current=page]:text-accent [&_svg]:size-5 [&_svg]:stroke-[1.6] ${CURRENT}`,
  line: `flex min-w-0 items-center gap-2 rounded-control px-2.5 text-ink/90 -outline-offset-2 transition-colors group-hover:bg-hover aria-[current=page]:font-semibold aria-[current=page]:text-ink ${CURRENT}`,
  /** Classes for a menu button that is visible only while its row is hovered or focused. */
  revealed: 'opacity-0 group-hover:opacity-100 group-has-focus-visible:opacity-100 aria-expanded:opacity-100',
}
