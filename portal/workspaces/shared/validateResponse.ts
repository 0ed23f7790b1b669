import { isRecord } from '#base/values.ts'
import { UnexpectedResponse } from '#core/api/errors.ts'

export const areRows = (value: unknown) => Array.isArray(value) && value.every(isRecord)

/** For a call of `apiClient`: an answer without its lists would read as "nothing is open". */
export async function validateResponse<Answer>(request: Promise<Answer>, isWhole: (response: Answer) => boolean) {
  const response = await request
  if (response && isWhole(response)) return response
  throw new UnexpectedResponse(response)
}
