import { asText } from '#base/values.ts'
import { rejectRequest } from '../../../demo.ts'

const MAX_NAME_LENGTH = 120

export function parseName(sent: unknown, what = 'el nombre') {
  const name = asText(sent).trim()
  return name && name.length <= MAX_NAME_LENGTH
    ? name
    : rejectRequest(400, `Escribí ${what}, de hasta ${MAX_NAME_LENGTH} letras.`)
}
