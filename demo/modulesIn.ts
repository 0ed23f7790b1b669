import { readdirSync } from 'node:fs'

/**
 * Finds the modules directly in a folder, except tests, and returns their default exports in the order of their file
 * names. They are loaded when a server starts, and not on import, so that they can import the file that calls
 * `modulesIn`.
 */
export function modulesIn<Export>(folder: URL) {
  let found: Export[] | undefined
  return {
    async load(): Promise<Export[]> {
      const files = readdirSync(folder).filter((file) => /^[\w-]+\.ts$/.test(file))
      const modules: Array<{ default: Export }> = await Promise.all(
        files.sort().map((file) => import(/* @vite-ignore */ new URL(file, folder).href)),
      )
      found ??= modules.map((module) => module.default)
      return found
    },
    all(): Export[] {
      if (!found) throw new Error(`${folder.pathname} is read before a server has loaded it.`)
      return found
    },
  }
}
