import { asList, asText } from '#base/values.ts'
import { findAnswerTo, parseQuestion } from './offeredQuestion.ts'

/**
 * Returns each question of a step with its part of the answer. An answer in the user's own words is assigned to the
 * last question.
 */
export function pairQuestionsWithAnswers(
  step: Record<string, unknown>,
  answer: string,
): Array<[question: string, answer: string]> {
  const questions = asList(step.preguntas)
    .map(parseQuestion)
    .filter(({ pregunta }) => pregunta)
  if (!questions.length) return [[asText(step.pregunta), answer]]
  const separateAnswers = questions.map((question) => findAnswerTo(question, answer).trim())
  const hasSeparateAnswers = separateAnswers.every(Boolean)
  return questions.map(({ pregunta }, index) => {
    const wholeAnswer = index === questions.length - 1 ? answer : ''
    return [pregunta, (hasSeparateAnswers && separateAnswers[index]) || wholeAnswer]
  })
}
