import { removeEmptyLines } from '#base/text.ts'
import { asList, asRecord, asText } from '#base/values.ts'

export type OfferedOption = { texto: string; detalle?: string }
export type OfferedQuestion = { pregunta: string; multiple: boolean; otra: boolean; opciones: OfferedOption[] }

/** Parses a text that the user accepts with a click. Below empty lines, an order would be out of sight. */
export const parseOfferedText = (value: unknown) => removeEmptyLines(asText(value))

/** Parses a question. Drops options without a text, and duplicates, since the text identifies an option. */
export function parseQuestion(value: unknown): OfferedQuestion {
  const { pregunta, multiple, otra, opciones } = asRecord(value)
  const options = asList(opciones)
    .map(asRecord)
    .map(({ texto, detalle }) => ({ texto: parseOfferedText(texto), detalle: asText(detalle) || undefined }))
    .filter(({ texto }, index, all) => texto.trim() && all.findIndex((other) => other.texto === texto) === index)
  return { pregunta: parseOfferedText(pregunta), multiple: Boolean(multiple), otra: otra !== false, opciones: options }
}

/** Returns the chosen options in the order of choosing, followed by the free answer. */
export const collectAnswers = (chosen: string[], typed: string) => [...chosen, typed.trim()].filter(Boolean)

const SEPARATOR = ', | y '

/**
 * Returns the options that an answer contains. Searches for the longest option first, since "Compras y ventas" also
 * contains the option "Compras".
 */
export function findChosenOptions(answer: string, { opciones }: OfferedQuestion): string[] {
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

/** Returns the answer to one question from a message that answers several, each on its own line. */
export function findAnswerTo({ pregunta }: OfferedQuestion, message = ''): string {
  const line = message.split('\n').find((each) => each.startsWith(`${pregunta}:`))
  return line?.slice(pregunta.length + 1) ?? ''
}
