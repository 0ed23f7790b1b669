// These limits only stop tests that hang. `npm test` sets `LONG_TIMEOUTS`, because a test may take twenty times as long
// on a busy machine. In component tests, which do not see this variable, wait with `expect.poll` or `expect.element`.
const isLong = Boolean(process.env.LONG_TIMEOUTS)

/** The limit for a single step: until an element appears, a response arrives or a condition is met. */
export const STEP_LIMIT_MS = isLong ? 90_000 : 10_000

export const TEST_LIMIT_MS = isLong ? 600_000 : 60_000
