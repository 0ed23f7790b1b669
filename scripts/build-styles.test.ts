import { expect, test } from 'vitest'
import { moveClassesToSelectorStart } from './build-styles.ts'

test.each([
  [':is(.\\*\\:p-4>*){', '.\\*\\:p-4>*{'],
  ['@layer a{:is(.\\*\\*\\:h-7\\.5 *):is(th,td),b{', '@layer a{.\\*\\*\\:h-7\\.5 *:is(th,td),b{'],
  [':is(.disabled\\:\\*\\*\\:opacity-100\\!:disabled *){', '.disabled\\:\\*\\*\\:opacity-100\\!:disabled *{'],
  // A selector in `:where` keeps its specificity of zero.
  [':where(.space-y-1>:not(:last-child)){', ':where(.space-y-1)>:where(:not(:last-child)){'],
  // A selector with something before `:is` stays as it is.
  ['main :is(.x>*){', 'main :is(.x>*){'],
  ['a:is(.x *){', 'a:is(.x *){'],
])('%s', (selector, expected) => expect(moveClassesToSelectorStart(selector)).toBe(expected))
