/** An address's parameters with other values for some of them. Without a value a parameter is taken out. */
export function withParameters(address: URLSearchParams, changes: Record<string, string | null | undefined>) {
  const next = new URLSearchParams(address)
  for (const [name, value] of Object.entries(changes)) {
    if (value) next.set(name, value)
    else next.delete(name)
  }
  return next
}
