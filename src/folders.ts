import { lstat, readdir, realpath } from 'node:fs/promises'
import { basename, dirname, isAbsolute, join, relative, sep } from 'node:path'
import type { DesktopFile } from '#core/desktopBridge.ts'
import {
  hasAcceptedExtension,
  LimitError,
  limitMb,
  MAX_FILES_POR_MENSAJE,
  MAX_TOTAL_BYTES,
  MIB,
  readSelectedFiles,
  TOO_MANY_FILES,
} from './files.ts'

const MAX_DEPTH = 8
const IGNORED_NAMES = ['desktop.ini', 'thumbs.db', '$recycle.bin', 'system volume information', 'node_modules']
const GRANT_LIFETIME_MS = 60_000
const MAX_GRANTED_PATHS = 20
const MAX_PATH_LENGTH = 1023

const isHiddenName = (name: string) => /^(\.|~\$)/.test(name) || IGNORED_NAMES.includes(name.toLowerCase())

/** Returns whether a subfolder is really outside of `root`, because it is a junction or a mount. */
async function isOutsideRoot(root: string, subfolder: string): Promise<boolean> {
  try {
    const below = relative(await realpath(root), await realpath(subfolder))
    return below.split(sep)[0] === '..' || isAbsolute(below)
  } catch {
    // On some network drives and virtual disks, Windows cannot find the real path of any folder.
    return false
  }
}

/** Finds the documents in a folder. Skips links, and subfolders that are really elsewhere. */
async function* findDocuments(folder: string, root: string, depth: number): AsyncGenerator<string> {
  const entries = await readdir(folder, { withFileTypes: true })
  for (const entry of entries.sort((a, b) => a.name.localeCompare(b.name, 'es'))) {
    const path = join(folder, entry.name)
    if (isHiddenName(entry.name)) continue
    // Windows lists everything in a OneDrive folder as a link. `lstat` shows whether it really is one.
    const kind = entry.isSymbolicLink() ? await lstat(path) : entry
    if (kind.isFile() && hasAcceptedExtension(path)) yield path
    if (kind.isDirectory() && depth < MAX_DEPTH && !(await isOutsideRoot(root, path))) {
      yield* findDocuments(path, root, depth + 1)
    }
  }
}

export async function listFolderFiles(folder: string): Promise<string[]> {
  if (!(await lstat(folder)).isDirectory()) throw new Error('No es una carpeta.')
  const found: string[] = []
  for await (const path of findDocuments(folder, folder, 0)) {
    if (found.push(path) > MAX_FILES_POR_MENSAJE) throw new LimitError(`${TOO_MANY_FILES} La carpeta tiene más.`)
  }
  return found
}

/** Puts the folder's name before the name of a file if an earlier file has the same name. */
export function uniqueNames(files: DesktopFile[], paths: string[]): DesktopFile[] {
  const taken = new Set<string>()
  return files.map((file, index) => {
    const parent = basename(dirname(paths[index] ?? ''))
    let { name } = file
    for (let attempt = 1; taken.has(name.toLowerCase()); attempt += 1) {
      name = `${attempt === 1 ? parent : `${parent} (${attempt})`} - ${file.name}`
    }
    taken.add(name.toLowerCase())
    return { ...file, name }
  })
}

/** Leaves out files that are too large on their own, and throws if the others are too large together. */
async function skipOversizedFiles(paths: string[]): Promise<string[]> {
  const kept: string[] = []
  let total = 0
  for (const path of paths) {
    const facts = await lstat(path)
    if (!facts.isFile() || facts.size > limitMb(path) * MIB) continue
    total += facts.size
    if (total > MAX_TOTAL_BYTES) throw new LimitError('Las carpetas pesan demasiado para adjuntarlas juntas.')
    kept.push(path)
  }
  return kept
}

export async function readFolders(folders: string[]): Promise<DesktopFile[]> {
  const listed: string[] = []
  for (const folder of folders) {
    listed.push(...(await listFolderFiles(folder)))
    if (listed.length > MAX_FILES_POR_MENSAJE) throw new LimitError(`${TOO_MANY_FILES} Las carpetas tienen más.`)
  }
  const paths = await skipOversizedFiles(listed)
  return uniqueNames(await readSelectedFiles(paths), paths)
}

const isFolderPath = (path: unknown): path is string =>
  typeof path === 'string' && path.length <= MAX_PATH_LENGTH && !path.includes('\0') && isAbsolute(path)

/** Lets a page read the folders of its last drop: once, and within a minute. */
export function createDropGrants(now = Date.now) {
  const grants = new Map<number, { paths: string[]; grantedAt: number }>()
  return {
    grant(owner: number, paths: unknown) {
      if (!Array.isArray(paths)) return
      grants.set(owner, { paths: paths.filter(isFolderPath).slice(0, MAX_GRANTED_PATHS), grantedAt: now() })
    },
    take(owner: number): string[] {
      const grant = grants.get(owner)
      grants.delete(owner)
      return grant && now() - grant.grantedAt <= GRANT_LIFETIME_MS ? grant.paths : []
    },
    forget: (owner: number) => void grants.delete(owner),
  }
}
