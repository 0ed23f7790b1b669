import type { Plugin } from 'vite'

const CLASS = String.raw`\.(?:\\.|[\w\u0080-\uffff-])+(?::[a-z-]+)?`
const CHILDREN = new RegExp(
  `(?<=^|[{},;]):(is|where)\\((${CLASS})([ >])((?:\\*|:not\\(:last-child\\)))\\)(?=[:,{])`,
  'g',
)

/**
 * Changes Tailwind's `:is(.x > *)` to `.x > *`. The browser must try the first form on every element of the page, but
 * skips the second one quickly if no parent has the class.
 */
export const moveClassesToSelectorStart = (css: string) =>
  css.replace(CHILDREN, (_, kind, parent, combinator, child) =>
    kind === 'is' ? parent + combinator + child : `:where(${parent})${combinator}:where(${child})`,
  )

export function speedUpSelectors(): Plugin {
  return {
    name: 'quick-selectors',
    apply: 'build',
    enforce: 'pre',
    transform: { filter: { id: /\.css$/ }, handler: (code) => ({ code: moveClassesToSelectorStart(code), map: null }) },
  }
}
