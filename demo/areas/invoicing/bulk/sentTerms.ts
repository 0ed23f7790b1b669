import { asText } from '#base/values.ts'
import { checkDay } from '../../../company/trade/verbs/refusals.ts'
import { refuse } from '../../../demo.ts'

const LONGEST_NAME = 120

export function sentName(sent: unknown, what = 'el nombre') {
  const name = asText(sent).trim()
  return name && name.length <= LONGEST_NAME ? name : refuse(400, `Escribí ${what}, de hasta ${LONGEST_NAME} letras.`)
}

export function sentDay(sent: unknown) {
  checkDay(asText(sent))
  return asText(sent)
}

export const sentChoice = <Word extends string>(sent: unknown, words: readonly Word[], what: string) =>
  words.find((word) => word === sent) ?? refuse(400, `Elegí ${what}.`)
