import { isRecord } from '#base/values.ts'
import { UnexpectedResponse } from '#core/api/errors.ts'

export const areRows = (value: unknown) => Array.isArray(value) && value.every(isRecord)

/**
 * Checks that a response of `apiClient` is complete. If its lists were missing, the screen would say that nothing is
 * open.
 */
export async function validateResponse<Answer>(request: Promise<Answer>, isWhole: (response: Answer) => boolean) {
  const response = await request
  if (response && isWhole(response)) return response
  throw new UnexpectedResponse(response)
}
