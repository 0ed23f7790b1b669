// These limits only stop tests that hang. On a busy machine a test may take twenty times as long and still pass, so
// `npm test` sets `LONG_TIMEOUTS`. Component tests run in the browser, which lacks this variable: wait with `expect.poll`
// or `expect.element` there.
const isLong = Boolean(process.env.LONG_TIMEOUTS)

/** The limit for a single step: until an element appears, a response arrives or a condition is met. */
export const STEP_LIMIT_MS = isLong ? 90_000 : 10_000

export const TEST_LIMIT_MS = isLong ? 600_000 : 60_000
