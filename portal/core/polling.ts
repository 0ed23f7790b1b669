export const pollInterval = (active: unknown, fastMs = 3000, slowMs = 10_000) => (active ? fastMs : slowMs)
