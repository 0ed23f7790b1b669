import { expect, test } from 'vitest'
import { ApiError } from './api/errors.ts'
import { createPollingOptions } from './polling.ts'

test('an outage that is over does not slow the polling down when the server fails again', () => {
  const { refetchInterval } = createPollingOptions(3000, () => false)
  const state = { data: 'running', error: new ApiError(500, 'HTTP 500'), dataUpdatedAt: 100_000, errorUpdateCount: 9 }
  expect(refetchInterval({ state: { ...state, errorUpdatedAt: 103_000 } })).toBe(6000)
  expect(refetchInterval({ state: { ...state, errorUpdatedAt: 109_000 } })).toBe(12_000)
})
