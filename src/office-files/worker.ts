// The entry of the bundle that `in-worker.ts` starts.
import { parentPort, workerData } from 'node:worker_threads'
import { runOffice } from './run-office.ts'

const [path, action, root]: Parameters<typeof runOffice> = workerData
// The runtime may only warn of a rejection that nobody handles, so a failure is an answer too.
runOffice(path, action, root).then(
  (result) => parentPort?.postMessage({ result }),
  (failure) => parentPort?.postMessage({ failure }),
)
