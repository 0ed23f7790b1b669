import { portalPath } from '#core/addresses.ts'
import { routeOf } from '#core/routePaths.ts'

/** A path that the agent named, when it is one of the portal's routes. */
export function screenPath(address: unknown): string | undefined {
  const path = portalPath(address)
  return path && routeOf(path.replace(/[?#].*/, '')) ? path : undefined
}
