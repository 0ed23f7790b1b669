import { asText } from '#base/values.ts'
import { refuse } from '../../../demo.ts'

const LONGEST_NAME = 120

export function sentName(sent: unknown, what = 'el nombre') {
  const name = asText(sent).trim()
  return name && name.length <= LONGEST_NAME ? name : refuse(400, `Escribí ${what}, de hasta ${LONGEST_NAME} letras.`)
}
