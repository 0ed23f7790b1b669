import { isRecord } from '#base/values.ts'
import { UnexpectedAnswer } from '#core/api/errors.ts'

export const areRows = (value: unknown) => Array.isArray(value) && value.every(isRecord)

/** For a call of `apiClient`: an answer without its lists would read as "nothing is open". */
export async function checked<Answer>(request: Promise<Answer>, isWhole: (answer: Answer) => boolean) {
  const answer = await request
  if (answer && isWhole(answer)) return answer
  throw new UnexpectedAnswer(answer)
}
