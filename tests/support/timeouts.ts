// These limits only stop tests that hang. A busy machine may take twenty times as long and still be right.

/** The limit for one element to appear, one response or one condition. */
export const STEP_LIMIT_MS = 90_000

export const TEST_LIMIT_MS = 600_000
