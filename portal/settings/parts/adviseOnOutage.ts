import { errorMessage, isOutage } from '#core/api/errors.ts'

/** For a write that may have been carried out although its answer was lost: the failure then also says what to do. */
export async function adviseOnOutage<Reply>(write: Promise<Reply>, advice: string): Promise<Reply> {
  try {
    return await write
  } catch (cause) {
    throw isOutage(cause) ? new Error(`${errorMessage(cause)} ${advice}`, { cause }) : cause
  }
}
