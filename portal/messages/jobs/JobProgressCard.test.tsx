/*
 * Checks how often a job is polled and what its card shows. The first test runs the query without
 * a component and on fake time; the second draws the card against a fake server.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { apiClient } from '#core/api/apiClient.ts'
import { ApiError } from '#core/api/errors.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { JobProgressCard } from './JobProgressCard.tsx'
import { jobQuery } from './jobQuery.ts'

const RUNNING: SyncJob = { id: 'j1', platform: 'Galicia', status: 'running', progress: 40, message: 'Leyendo mayo' }

// 21 reads are the one at the start and one per second after it. A job that has ended or is gone
// needs just 2: the first read finds it running, the second stops the polling.
test.each([
  ['goes on', async () => RUNNING, 21],
  ['has ended', async () => ({ ...RUNNING, status: 'done' as const }), 2],
  ['no longer exists', () => Promise.reject(new ApiError(404, 'No existe.')), 2],
  ['cannot be read', () => Promise.reject(new ApiError(500, 'Falló.')), 5],
])('a job that %s is polled the right number of times in twenty seconds', async (_, later, times) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  // The first read finds the job running in each case; later reads get the answer of the case.
  const read = vi.spyOn(apiClient, 'job').mockImplementation(later).mockResolvedValueOnce(RUNNING)
  const stop = new QueryObserver(new QueryClient(), jobQuery('j1')).subscribe(() => {})
  // The extra half second keeps the count clear of the poll that is due at exactly twenty seconds.
  await vi.advanceTimersByTimeAsync(20_500)
  stop()
  expect(read).toHaveBeenCalledTimes(times)
})

test('a job can be cancelled while it runs, and a failed one shows its error instead of its message', async () => {
  // The fake server reads this variable on each request, so a new value below becomes the answer
  // to the next poll.
  let job = RUNNING
  const requests = fakeServer({ 'GET /api/jobs/j1': () => job, 'POST /api/jobs/j1/cancel': {} })
  await renderScreen(<JobProgressCard id="j1" />)
  await page.getByRole('button', { name: 'Cancelar' }).click()
  await expect.poll(() => requests.filter(({ method }) => method === 'POST')).toHaveLength(1)

  // The old message is still in the job, which shows that the error takes precedence over it.
  job = { ...RUNNING, status: 'failed', error: 'Clave vencida' }
  await expect.element(page.getByText('Clave vencida')).toBeVisible()
  expect(document.body.textContent).not.toMatch(/Leyendo mayo|Cancelar/)
})
