import { expect, test } from 'vitest'
import { WELCOME_STEPS } from '#frame/intro/welcomeSteps.ts'
import { findBestScript, interpretMessage, SCRIPTS } from './chooseScript.ts'
import { GUIDE_AREAS } from './guideAreas.ts'
import type { Script } from './script.ts'
import smallTalk from './scripts/smallTalk.ts'

const scripts = (await SCRIPTS.load()).flat()

test("every script's example selects that script", () => {
  const astray = scripts.flatMap((script) => {
    const chosen = findBestScript(interpretMessage(script.example))
    return chosen === script ? [] : `"${script.example}" goes to ${chosen.when}, not to ${script.when}`
  })
  expect(astray).toEqual([])
})

test('every example of the welcome tour has an answer', () => {
  const examples = WELCOME_STEPS.map(({ es }) => es.example)
  expect(
    examples.filter((example) => (smallTalk as Script[]).includes(findBestScript(interpretMessage(example)))),
  ).toEqual([])
})

test('every request of the guide is the example of a script', async () => {
  const requests = (await GUIDE_AREAS.load()).flatMap(({ items }) => items.map(([, , request]) => request))
  expect(requests.filter((request) => !scripts.some(({ example }) => example === request))).toEqual([])
})

test.each([
  ['Mostrame los cheques rechazados', 'rejected'],
  ['¿Hubo cheques rechazados ayer?', 'rejected'],
  ['Mostrame los cheques en cartera', 'wide'],
  ['¿Qué cheques quedan en cartera?', 'wide'],
] as const)('%j fits two areas, and the %s one answers in either order', (text, expected) => {
  const rivals = {
    wide: { when: /mostrame.*cheques.*|cheques/, example: 'Mostrame los cheques en cartera', steps: [] },
    rejected: { when: /cheques/, example: 'Mostrame los cheques rechazados', steps: [] },
  } satisfies Record<string, Script>
  for (const order of [Object.values(rivals), Object.values(rivals).reverse()]) {
    expect(findBestScript(interpretMessage(text), false, order)).toBe(rivals[expected])
  }
})
