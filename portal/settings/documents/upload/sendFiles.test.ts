import { expect, onTestFinished, test, vi } from 'vitest'
import { runCompanySwitch } from '#core/api/companySwitch.ts'
import { runUserAction } from '#core/api/write.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { sendFiles } from './sendFiles.ts'

test('a file that a cloud drive delivers after a company switch is not uploaded to the new company', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const asked = fakeServer({ 'POST /api/documents/upload': { resultados: [] } })
  const file = new File([], 'luz.xml')
  const { promise, resolve: bring } = Promise.withResolvers<ArrayBuffer>()
  file.arrayBuffer = () => promise
  const sending = sendFiles([file])
  const moving = runCompanySwitch(async () => {})
  await vi.advanceTimersByTimeAsync(30_000)
  await moving
  const { promise: saved, resolve: save } = Promise.withResolvers<void>()
  onTestFinished(() => save())
  void runUserAction(() => saved)
  bring(new ArrayBuffer())
  expect(await sending).toEqual([{ archivo: 'luz.xml', error: expect.stringMatching(/^Cambiaste de empresa/) }])
  expect(asked).toEqual([])
})

test('an upload that was still running when the company changed does not count as finished', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { promise: arrived, resolve: arrive } = Promise.withResolvers<object>()
  const asked = fakeServer({ 'POST /api/documents/upload': () => arrived })
  const sending = sendFiles([new File(['<luz/>'], 'luz.xml')])
  await expect.poll(() => asked.length).toBe(1)
  const moving = runCompanySwitch(async () => {})
  await vi.advanceTimersByTimeAsync(30_000)
  await moving
  arrive({ resultados: [{ archivo: 'luz.xml', reconocido: true }] })
  expect(await sending).toEqual([{ archivo: 'luz.xml', error: expect.stringMatching(/^Cambiaste de empresa/) }])
})
