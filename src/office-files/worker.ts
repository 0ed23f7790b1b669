// The entry of the bundle that `in-worker.ts` starts.
import { parentPort, workerData } from 'node:worker_threads'
import { runOffice } from './run-office.ts'

const [path, action, root]: Parameters<typeof runOffice> = workerData
void runOffice(path, action, root).then((result) => parentPort?.postMessage(result))
