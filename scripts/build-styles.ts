import type { Plugin } from 'vite'

const CLASS = String.raw`\.(?:\\.|[\w\u0080-\uffff-])+(?::[a-z-]+)?`
const CHILDREN = new RegExp(
  `(?<=^|[{},;]):(is|where)\\((${CLASS})([ >])((?:\\*|:not\\(:last-child\\)))\\)(?=[:,{])`,
  'g',
)

/**
 * Moves a class out of `:is()`, where Tailwind puts it. The browser tries a rule for "all children of .x" on every
 * element of the page. Only if the class is in front does it first check whether any parent has the class, and
 * otherwise skip the rule.
 */
export const moveClassesToFront = (css: string) =>
  css.replace(CHILDREN, (_, kind, parent, combinator, child) =>
    kind === 'is' ? parent + combinator + child : `:where(${parent})${combinator}:where(${child})`,
  )

export function fastSelectors(): Plugin {
  return {
    name: 'quick-selectors',
    apply: 'build',
    enforce: 'pre',
    transform: { filter: { id: /\.css$/ }, handler: (code) => ({ code: moveClassesToFront(code), map: null }) },
  }
}
