import { expect, test } from 'vitest'
import { path, post } from '#core/api/call.ts'
import { runCompanySwitch } from '#core/api/companySwitch.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { runUserAction } from '#core/api/write.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { readCertificate } from './readCertificate.ts'

test('a certificate can be saved while an upload for the previous company is still running', async () => {
  const requests = fakeServer({ 'POST /api/x': {} })
  void runUserAction(() => new Promise(() => {}))
  await runCompanySwitch(async () => {})
  const certificate = Object.assign(new File([], 'arca.crt'), { text: () => abortableDelay(20).then(() => 'text') })
  await runUserAction(async () => post(path`/x`, await readCertificate({ certificate }, '')))
  expect(requests[0]?.body).toEqual({ certificate: 'text', privateKey: '' })
})
