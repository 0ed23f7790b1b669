import { asList, asText } from '#base/values.ts'
import { answerTo, parseQuestion } from './offeredQuestion.ts'

/**
 * Returns each question of a step with its part of the answer. An answer in the user's own words is assigned to the
 * last question.
 */
export function questionsAsked(
  step: Record<string, unknown>,
  answer: string,
): Array<[question: string, answer: string]> {
  const several = asList(step.preguntas)
    .map(parseQuestion)
    .filter(({ pregunta }) => pregunta)
  if (!several.length) return [[asText(step.pregunta), answer]]
  const shares = several.map((question) => answerTo(question, answer).trim())
  const inShares = shares.every(Boolean)
  return several.map(({ pregunta }, index) => {
    const whole = index === several.length - 1 ? answer : ''
    return [pregunta, (inShares && shares[index]) || whole]
  })
}
