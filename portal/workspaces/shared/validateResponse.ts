import { isRecord } from '#base/values.ts'
import { UnexpectedResponse } from '#core/api/errors.ts'

export const isRecordList = (value: unknown) => Array.isArray(value) && value.every(isRecord)

/**
 * Returns the response of `apiClient`, or throws if `isComplete` rejects it. Otherwise the screen would show a missing
 * list as an empty one, as if nothing were left to do.
 */
export async function validateResponse<Data>(request: Promise<Data>, isComplete: (response: Data) => boolean) {
  const response = await request
  if (response && isComplete(response)) return response
  throw new UnexpectedResponse(response)
}
