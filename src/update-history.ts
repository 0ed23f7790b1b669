import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { asRecord, asText, parseJson } from '#base/values.ts'

const VERSION = /^\d+\.\d+\.\d+$/

type Options = {
  file: string
  version: string
  /** Whether the installer has just started the program. */
  updated?: boolean
  /** Whether an older version was installed that did not write this file yet. */
  existingProfile?: boolean
}

export type UpdateHistory = { readonly pending: boolean; acknowledge(): Promise<void> }

const isNewerVersion = (version: string, than: string) => version.localeCompare(than, 'en', { numeric: true }) > 0

/** Stores whether the user still has to see what an update changed. Ignores errors when reading or writing the file. */
export async function createUpdateHistory(options: Options): Promise<UpdateHistory> {
  const { file, version, updated = false, existingProfile = false } = options
  const previous = asRecord(parseJson(await readFile(file, 'utf8').catch(() => '')))
  const previousVersion = asText(previous.version)

  let pending = updated || existingProfile
  if (previousVersion === version) pending = previous.pending === true
  else if (VERSION.test(previousVersion)) pending = isNewerVersion(version, previousVersion)

  async function write() {
    await mkdir(dirname(file), { recursive: true })
    await writeFile(`${file}.pending`, JSON.stringify({ version, pending }))
    await rename(`${file}.pending`, file)
  }
  const save = () => write().catch(() => {})

  await save()
  return {
    get pending() {
      return pending
    },
    acknowledge() {
      pending = false
      return save()
    },
  }
}
