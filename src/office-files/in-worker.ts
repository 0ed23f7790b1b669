import { once } from 'node:events'
import { readFile } from 'node:fs/promises'
import { Worker } from 'node:worker_threads'
import { asRecord } from '#base/values.ts'
import { CONTENT_TOO_LARGE } from './error-messages.ts'
import type { runOffice } from './run-office.ts'

const MEMORY_LIMIT_MB = 2048
/** Some documents would take forever, because the time grows quickly with the depth of nested elements. */
const TIME_LIMIT_MS = 3 * 60_000

/**
 * Runs `runOffice` in a worker thread. Parsing a long document can take half a minute and a gigabyte of memory. On the
 * main thread that would freeze every window, and a larger document would end the program.
 */
export async function runOfficeInWorker(
  bundle: string,
  workerData: Parameters<typeof runOffice>,
  signal: AbortSignal,
): ReturnType<typeof runOffice> {
  // Pass the code as text, because the installed program's files are packed into one archive.
  const worker = new Worker(await readFile(bundle, 'utf8'), {
    eval: true,
    workerData,
    resourceLimits: { maxOldGenerationSizeMb: MEMORY_LIMIT_MB },
  })
  const timeLimit = AbortSignal.timeout(TIME_LIMIT_MS)
  try {
    const [{ result, failure }] = await once(worker, 'message', { signal: AbortSignal.any([signal, timeLimit]) })
    if (failure) throw failure
    return result
  } catch (error) {
    const isTooMuch = timeLimit.aborted || asRecord(error).code === 'ERR_WORKER_OUT_OF_MEMORY'
    throw isTooMuch ? new Error(CONTENT_TOO_LARGE) : error
  } finally {
    // An `error` event without a listener would be thrown on the main thread.
    await worker.on('error', () => {}).terminate()
  }
}
