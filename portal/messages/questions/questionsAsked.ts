import { asList, asRecord, asText } from '#base/values.ts'

/** The questions of one step, in one line. */
export function questionsAsked({ preguntas, pregunta }: Record<string, unknown>): string {
  const several = asList(preguntas).map((entry) => asText(asRecord(entry).pregunta))
  return several.filter(Boolean).join(' · ') || asText(pregunta)
}
