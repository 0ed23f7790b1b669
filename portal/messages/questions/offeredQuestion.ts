import { asList, asRecord, asText } from '#base/values.ts'

export type OfferedOption = { texto: string; detalle?: string }
export type OfferedQuestion = { pregunta: string; multiple: boolean; otra: boolean; opciones: OfferedOption[] }

/** An option is known by its text, so those without one, and repeats, are dropped. */
export function parseQuestion(value: unknown): OfferedQuestion {
  const { pregunta, multiple, otra, opciones } = asRecord(value)
  const options = asList(opciones)
    .map(asRecord)
    .map(({ texto, detalle }) => ({ texto: asText(texto), detalle: asText(detalle) || undefined }))
    .filter(({ texto }, index, all) => texto.trim() && all.findIndex((other) => other.texto === texto) === index)
  return { pregunta: asText(pregunta), multiple: Boolean(multiple), otra: otra !== false, opciones: options }
}

/** The chosen options, in the order of choosing, and then the free answer. */
export const answersOf = (chosen: string[], typed: string) => [...chosen, typed.trim()].filter(Boolean)

const SEPARATOR = ', | y '

/** The options that a sent answer names. The longest go first, as one may hold another: "Compras y ventas", "Compras". */
export function chosenOptions(answer: string, { opciones }: OfferedQuestion): string[] {
  let rest = answer.trim()
  return opciones
    .map(({ texto }) => texto)
    .sort((a, b) => b.length - a.length)
    .filter((texto) => {
      const literal = texto.trim().replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
      const before = rest
      rest = rest.replace(new RegExp(`(?<=^|${SEPARATOR})${literal}(?=$|${SEPARATOR})`), '\0')
      return rest !== before
    })
}

/** One question's share of a message that answers several, a line each. */
export function answerTo({ pregunta }: OfferedQuestion, message = ''): string {
  const line = message.split('\n').find((each) => each.startsWith(`${pregunta}:`))
  return line?.slice(pregunta.length + 1) ?? ''
}
