// These limits catch what hangs. Speed is the benches' matter: a busy machine may take twenty times as long and be right.

/** For one thing to appear, answer or become true. */
export const STEP_LIMIT_MS = 90_000

export const TEST_LIMIT_MS = 600_000
