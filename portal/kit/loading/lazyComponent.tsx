import { type ComponentType, createElement, lazy } from 'react'
import { errorMessage } from '#core/api/errors.ts'
import { OutdatedBuild, retryableImport } from '#core/retryableImport.ts'

/**
 * Thrown if a component's code cannot be downloaded. `ErrorBoundary` then calls `forget`, so that the next rendering
 * downloads the code again.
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
export const needsPageReload = (error: unknown) =>
  error instanceof ModuleLoadError && error.cause instanceof OutdatedBuild

/**
 * Like React's `lazy`, but for a named export: `lazyComponent(() => import('./Pane.tsx'), 'Pane')`. Render it inside an
 * `ErrorBoundary`, which can retry a failed download. `preload` downloads the code in advance and never rejects.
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
    // Render the downloaded component directly, because `lazy` would first show the loading placeholder. If the `lazy`
    // component was already rendered, keep it. Otherwise React would remount the component.
    if (module && !wasRendered) current = module[name] as ComponentType
  }
  return Object.assign(LazyComponent, { preload }) as Module[Name] & { preload: typeof preload }
}
