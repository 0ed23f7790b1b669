// Decides how the portal's code is divided into files. By default the bundler puts every icon into the entry file,
// since one module declares them all, and splits the first signed-in screen into a piece for each screen that shares
// code with it.
import { readFile } from 'node:fs/promises'
import type { Plugin, Rolldown } from 'vite'

const ICON_SET = /[\\/]brivokUiIcons\.ts$/
const ONE_ICON = /[\\/]brivokUiIcons\.ts\?icon=/
const REACT = /node_modules[\\/](react|react-dom|scheduler)[\\/]/
/** Not part of the large file: if a file creates an `Error` while it loads, the browser may parse all of it again. */
const ENTRY = /(main\.tsx|\.html)$/
const FIRST_SCREEN = /portal[\\/](frame[\\/](Layout|lazyFramePage)|chat[\\/](AuthStart|ChatPage))\.tsx$/
const PUBLIC_PORTAL = /[\\/]PublicPortalPage\.tsx$/

/**
 * A module that imports one member of these sets seems to import all. So the members that both sides use are listed.
 */
const LIBRARY_OR_ICON_SET = /node_modules|brivokUiIcons/
const MEMBERS_IN_BASICS =
  /@radix-ui[\\/]react-popover[\\/]|\?icon=(Alerts|ArrowUpRight|Check|Chevron(Down|Right|Up|UpDown)|CreditCard|DocumentText|Search)Icon$/

/** Returns the imports of the icon set, and each icon's declaration by its name. */
async function readIconSet(file: string) {
  const [imports = '', ...declarations] = (await readFile(file, 'utf8')).split(/^(?=export const )/m)
  return { imports, icons: new Map(declarations.map((declaration) => [declaration.split(' ')[2], declaration])) }
}

/** Turns each icon into a separate module, so that an icon that only one area uses is loaded with that area. */
export function separateIcons(): Plugin {
  return {
    name: 'icons-apart',
    apply: 'build',
    enforce: 'pre',
    load: {
      filter: { id: [ICON_SET, ONE_ICON] },
      async handler(id) {
        const [file = '', name] = id.split('?icon=')
        const { imports, icons } = await readIconSet(file)
        const list = [...icons.keys()].map((icon) => `export { ${icon} } from './brivokUiIcons.ts?icon=${icon}'`)
        return { code: name ? imports + icons.get(name) : list.join('\n'), moduleSideEffects: false }
      },
    },
  }
}

type ModuleGraph = { getModuleInfo(id: string): { importers: string[] } | null }

function isImportedBy(screen: RegExp, id: string, graph: ModuleGraph) {
  const importers = new Set([id])
  for (const module of importers)
    for (const importer of graph.getModuleInfo(module)?.importers ?? []) importers.add(importer)
  return [...importers].some((module) => screen.test(module))
}

/** Groups what the public client portal shares with the frame. Otherwise its visitors would load all of the frame. */
function chooseBasicsChunk(id: string, graph: ModuleGraph) {
  if (MEMBERS_IN_BASICS.test(id)) return 'basics'
  if (LIBRARY_OR_ICON_SET.test(id)) return null
  return [PUBLIC_PORTAL, FIRST_SCREEN].every((screen) => isImportedBy(screen, id, graph)) ? 'basics' : null
}

/** A module is put into the first group that contains or imports it. */
export const CHUNK_GROUPS: Rolldown.CodeSplittingGroup[] = [
  // Two files are compiled at the same time, and the browser can keep React's file in its cache after a new build.
  { name: 'react', test: REACT },
  { name: 'start', tags: ['$initial'], test: (id) => !ENTRY.test(id) },
  { name: chooseBasicsChunk, debugName: 'basics' },
  { name: 'frame', test: FIRST_SCREEN },
  { name: 'icons', test: ONE_ICON, minShareCount: 2 },
]
