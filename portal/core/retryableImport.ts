import { errorMessage, NetworkError } from './api/errors.ts'
import { isBuildReplaced } from './updates/newBuild.ts'

/**
 * The error of an import that failed because the server has a newer build. The files of the running build no longer
 * exist, and only a reload finds the new ones.
 */
export class OutdatedBuild extends NetworkError {
  override name = 'OutdatedBuild'

  constructor(cause: unknown) {
    super(cause, 'c.version_nueva')
  }
}

/** Makes an `import()` that can be retried. Older browsers remember a failed URL, so a retry uses another one. */
export function retryableImport<Module>(load: () => Promise<Module>): () => Promise<Module> {
  let failures = 0
  let loading: Promise<Module> | undefined

  function importUnderNewUrl(error: unknown): Promise<Module> {
    const url = URL.parse(/\w+:\/\/\S+/.exec(errorMessage(error))?.[0] ?? '')
    if (!failures || url?.protocol !== location.protocol || url.host !== location.host) throw error
    url.searchParams.set('attempt', String(failures))
    return import(/* @vite-ignore */ url.href)
  }

  return () => {
    loading ??= load()
      .catch(importUnderNewUrl)
      .catch(async (error) => {
        // Replace the browser's own message, which is in English and names a file.
        const failure = (await isBuildReplaced()) ? new OutdatedBuild(error) : new NetworkError(error)
        failures += 1
        loading = undefined
        throw failure
      })
    return loading
  }
}
