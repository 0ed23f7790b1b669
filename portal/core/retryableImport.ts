import { errorMessage, NetworkError } from './api/errors.ts'
import { isBuildReplaced } from './updates/newBuild.ts'

/** The server has another build by now: the files of this one are gone for good, and only a reload finds the new ones. */
export class OutdatedBuild extends NetworkError {
  override name = 'OutdatedBuild'

  constructor(cause: unknown) {
    super(cause, 'c.version_nueva')
  }
}

/** `import()` for code that may be asked for again: older browsers remember a failed address, so a repeat uses another. */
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
        // The browser's own words are English, and name a file.
        const failure = (await isBuildReplaced()) ? new OutdatedBuild(error) : new NetworkError(error)
        failures += 1
        loading = undefined
        throw failure
      })
    return loading
  }
}
