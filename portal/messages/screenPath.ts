import { portalPath } from '#core/addresses.ts'
import { hasScreen } from '#core/routePaths.ts'

/** A path that the agent named, when it is the portal's and this version has a screen for it. */
export function screenPath(address: unknown): string | undefined {
  const path = portalPath(address)
  return path && hasScreen(path.replace(/[?#].*/, '')) ? path : undefined
}
