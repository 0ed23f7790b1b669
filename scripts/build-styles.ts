import type { Plugin } from 'vite'

const CLASS = String.raw`\.(?:\\.|[\w\u0080-\uffff-])+(?::[a-z-]+)?`
const CHILDREN = new RegExp(
  `(?<=^|[{},;]):(is|where)\\((${CLASS})([ >])((?:\\*|:not\\(:last-child\\)))\\)(?=[:,{])`,
  'g',
)

/**
 * A browser tries a rule for "all children of .x" on every element of the page. When the class stands in front it first
 * looks whether any element above has it, and passes over the rule; inside `:is()`, where Tailwind puts it, it does not.
 */
export const classesInFront = (css: string) =>
  css.replace(CHILDREN, (_, kind, parent, combinator, child) =>
    kind === 'is' ? parent + combinator + child : `:where(${parent})${combinator}:where(${child})`,
  )

export function fastSelectors(): Plugin {
  return {
    name: 'quick-selectors',
    apply: 'build',
    enforce: 'pre',
    transform: { filter: { id: /\.css$/ }, handler: (code) => ({ code: classesInFront(code), map: null }) },
  }
}
