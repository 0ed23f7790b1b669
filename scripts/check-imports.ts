import { globSync, readFileSync } from 'node:fs'
import { join, posix } from 'node:path'
import manifest from '../package.json' with { type: 'json' }
import { ROOT } from './folders.ts'

/** The layers of the code, lowest first. If several folders contain a file, it belongs to the innermost one. */
const LAYERS = [
  ['portal/base/'],
  ['portal/locale/'],
  ['portal/core/'],
  ['portal/kit/', 'portal/release-notes/'],
  ['portal/conversations/'],
  ['portal/messages/', 'portal/widgets/'],
  ['portal/chat/', 'portal/sections/', 'portal/settings/', 'portal/workspaces/'],
  ['portal/frame/'],
  ['portal/'],
  ['src/', 'window-chrome/'],
  ['demo/', 'scripts/', 'tests/'],
]
const FOLDERS = LAYERS.flatMap((folders, level) => folders.map((folder) => ({ folder, level }))).sort(
  (a, b) => b.folder.length - a.folder.length,
)
const SHARED_BY_AREAS = 'portal/workspaces/shared/'
const STATIC_IMPORT = /^(?:import|export)\s+(type\s)?(?:[^'";=()]*?\sfrom\s+)?'([.#][^']*)'/gm
const NOT_SHIPPED = /\.(test|gallery|fixture)\.tsx?$/

type Import = { target: string; isTypeOnly: boolean }

const codeLayerOf = (file: string) => FOLDERS.find(({ folder }) => file.startsWith(folder))

function resolveImport(from: string, specifier: string): string {
  for (const [alias, folder] of Object.entries(manifest.imports)) {
    const prefix = alias.slice(0, -1)
    if (specifier.startsWith(prefix)) return posix.normalize(folder.replace('*', specifier.slice(prefix.length)))
  }
  return posix.join(posix.dirname(from), specifier)
}

function findUpwardImports(graph: Map<string, Import[]>): string[] {
  return [...graph].flatMap(([file, imports]) =>
    imports.flatMap(({ target }) => {
      const [own, other] = [codeLayerOf(file), codeLayerOf(target)]
      if (!own || !other || other.level <= own.level) return []
      return `${file} imports ${target}, but ${other.folder} is in a higher layer than ${own.folder}. Move what both need to a lower layer, load it with import(), or receive it as a property.`
    }),
  )
}

/** Returns the business area or the settings folder of a file. `workspaces/shared/` serves every area. */
const businessAreaOf = (file: string) => file.match(/^portal\/(?:workspaces\/[^/]+|settings)\//)?.[0]

function findSidewaysImports(graph: Map<string, Import[]>): string[] {
  return [...graph].flatMap(([file, imports]) =>
    imports.flatMap(({ target }) => {
      const [own, other] = [businessAreaOf(file), businessAreaOf(target)]
      if (!own || !other || own === other) return []
      if (other === SHARED_BY_AREAS && own.startsWith('portal/workspaces/')) return []
      return `${file} imports ${target}, but ${own} may not import from ${other}. Move what both need to ${SHARED_BY_AREAS} or further down, or load it with import().`
    }),
  )
}

function findImportCycles(graph: Map<string, Import[]>): string[] {
  const found: string[] = []
  const finished = new Set<string>()
  function visit(file: string, trail: string[]) {
    if (finished.has(file)) return
    if (trail.includes(file)) {
      const circle = [...trail.slice(trail.indexOf(file)), file].join(' → ')
      found.push(`Import cycle: ${circle}. Move what they share into a module of its own.`)
      return
    }
    for (const { target, isTypeOnly } of graph.get(file) ?? []) if (!isTypeOnly) visit(target, [...trail, file])
    finished.add(file)
  }
  for (const file of graph.keys()) visit(file, [])
  return found
}

/** The files that may send writes without `useAction`. */
const WRITES_WITHOUT_USE_ACTION = [
  'useAction',
  // Optimistic updates: these files show a change before it is saved, and undo it if that fails.
  ...['useConversationActions', 'useReorder', 'menuModules', 'useAnswerVote', 'AnnouncementsHost'],
  // Several changes at once: each row or uploaded file shows its own result, and the next one does not wait for it.
  ...['useQuickActions', 'nameEdits', 'sendFiles', 'useObjectImport', 'RemoveItemMenu'],
  // Chat messages: each one shows its own error in the conversation.
  ...['useStartConversation', 'screenMessages', 'follow'],
]

/** What shipped files must not contain, what to use instead, and where it is allowed. */
const FORBIDDEN_CODE: Array<{ code: RegExp; advice: string; except?: RegExp }> = [
  {
    code: /\stype="number"/,
    advice: 'a browser\'s number field, which misreads "2,5" and changes with the mouse wheel. Use NumberInput',
  },
  {
    code: /\bmethod: '(?:POST|PUT|PATCH|DELETE)'|\bapiRequest\(/,
    advice:
      "a write request of its own, without the shared error handling. Declare it in core/api/ or in the area's Api.ts",
    // The static pages and the desktop program have their own request functions.
    except: /^(?!portal\/)|^portal\/(?:core|site)\/|Api\.ts$/,
  },
  {
    code: /new Date\(\)\.toISOString\(\)\.slice\(0, 10\)/,
    advice: "a day in UTC, which is tomorrow's in the evening. Use businessToday()",
  },
  {
    code: /\b(?:useMutation|runUserAction)\(/,
    advice: 'a write whose error is lost if the user leaves the screen. Use useAction',
    except: new RegExp(`^portal/core/|/(${WRITES_WITHOUT_USE_ACTION.join('|')})\\.tsx?$`),
  },
]

const findForbiddenCode = (file: string, source: string) =>
  FORBIDDEN_CODE.filter(({ code, except }) => code.test(source) && !except?.test(file)).map(
    ({ advice }) => `${file} has ${advice}.`,
  )

/** Returns all problems. `sources` has the text of each file by its path from the project's root. */
export function findImportProblems(sources: Record<string, string>): string[] {
  const graph = new Map<string, Import[]>()
  const forbidden: string[] = []
  for (const [file, source] of Object.entries(sources)) {
    if (NOT_SHIPPED.test(file)) continue
    forbidden.push(...findForbiddenCode(file, source))
    const matches = [...source.matchAll(STATIC_IMPORT)]
    graph.set(
      file,
      matches.map(([, type, specifier = '']) => ({
        target: resolveImport(file, specifier),
        isTypeOnly: Boolean(type),
      })),
    )
  }
  return [...forbidden, ...findUpwardImports(graph), ...findSidewaysImports(graph), ...findImportCycles(graph)]
}

if (import.meta.main) {
  const files = globSync('{portal,src,window-chrome,demo}/**/*.{ts,tsx}', { cwd: ROOT })
  const problems = findImportProblems(
    Object.fromEntries(files.map((file) => [file.replaceAll('\\', '/'), readFileSync(join(ROOT, file), 'utf8')])),
  )
  for (const problem of problems) console.error(problem)
  process.exit(problems.length ? 1 : 0)
}
