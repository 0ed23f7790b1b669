import { isRecord } from '#base/values.ts'
import { UnexpectedResponse } from '#core/api/errors.ts'

export const isRecordList = (value: unknown) => Array.isArray(value) && value.every(isRecord)

/**
 * Returns the response of `apiClient`, or throws if `isComplete` rejects it. Otherwise a missing list would look like
 * an empty one.
 */
export async function validateResponse<Data>(request: Promise<Data>, isComplete: (response: Data) => boolean) {
  const response = await request
  if (response && isComplete(response)) return response
  throw new UnexpectedResponse(response)
}
