/** Returns a copy of the query parameters with some of them changed. Parameters without a value are removed. */
export function withChangedParameters(parameters: URLSearchParams, changes: Record<string, string | null | undefined>) {
  const next = new URLSearchParams(parameters)
  for (const [name, value] of Object.entries(changes)) {
    if (value) next.set(name, value)
    else next.delete(name)
  }
  return next
}
