import { type ComponentType, createElement, lazy } from 'react'
import { errorMessage } from '#core/api/errors.ts'
import { OutdatedBuild, retryableImport } from '#core/retryableImport.ts'

/**
 * Thrown if a component's code cannot be downloaded. The boundary that catches it calls `forget`, so that the next
 * rendering downloads the code again.
 */
export class ModuleLoadError extends Error {
  override name = 'ModuleLoadError'
  readonly attempt: number
  readonly forget: () => void

  constructor(cause: unknown, attempt: number, forget: () => void) {
    super(errorMessage(cause), { cause })
    this.attempt = attempt
    this.forget = forget
  }
}

/** Whether a retry is useless because a new release has replaced this code. */
export const needsReload = (error: unknown) => error instanceof ModuleLoadError && error.cause instanceof OutdatedBuild

/**
 * `lazyComponent(() => import('./Pane.tsx'), 'Pane')`: like React's `lazy`, but for a named export, and a failed
 * download can be retried. Render it inside an `ErrorBoundary`. `preload` downloads the code in advance and never
 * rejects.
 */
export function lazyComponent<Module, Name extends keyof Module>(load: () => Promise<Module>, name: Name) {
  const fetchModule = retryableImport(load)
  let attempt = 0
  let wasRendered = false

  function createLazy(): ComponentType {
    attempt += 1
    return lazy(async () => {
      try {
        return { default: (await fetchModule())[name] as ComponentType }
      } catch (error) {
        throw new ModuleLoadError(error, attempt, forget(current))
      }
    })
  }
  const forget = (failed: ComponentType) => () => {
    if (current === failed) current = createLazy()
  }
  let current = createLazy()

  function LazyComponent(props: object) {
    wasRendered = true
    return createElement(current, props)
  }
  async function preload() {
    const module = await fetchModule().catch(() => undefined)
    // `lazy` would show the loading placeholder even for code that is already there. A component that is already
    // rendered must keep its type, or React would remount it.
    if (module && !wasRendered) current = module[name] as ComponentType
  }
  return Object.assign(LazyComponent, { preload }) as Module[Name] & { preload: typeof preload }
}
