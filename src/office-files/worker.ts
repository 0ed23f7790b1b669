// The script that `in-worker.ts` runs in a worker thread.
import { parentPort, workerData } from 'node:worker_threads'
import { runOffice } from './run-office.ts'

const [path, action, copiesFolder]: Parameters<typeof runOffice> = workerData
// Send an error as a message too, since Node may only print a warning for an unhandled rejection.
runOffice(path, action, copiesFolder).then(
  (result) => parentPort?.postMessage({ result }),
  (failure) => parentPort?.postMessage({ failure }),
)
