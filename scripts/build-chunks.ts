// Decides how the portal's code is divided into files. By default the bundler would put all icons into the entry file,
// because one module declares them. And it would split the first signed-in screen into many files, one for each screen
// that shares code with it.
import { readFile } from 'node:fs/promises'
import type { Plugin, Rolldown } from 'vite'

const ICON_SET = /[\\/]brivokUiIcons\.ts$/
const ONE_ICON = /[\\/]brivokUiIcons\.ts\?icon=/
const REACT = /node_modules[\\/](react|react-dom|scheduler)[\\/]/
/**
 * The entry modules, which run while their file loads. If an `Error` is created meanwhile, Chromium parses the whole
 * file again. So keep these modules out of the large file `start`.
 */
const ENTRY = /(main\.tsx|\.html)$/
const FIRST_SCREEN = /portal[\\/](frame[\\/](Layout|lazyFramePage)|chat[\\/](AuthStart|ChatPage))\.tsx$/
const PUBLIC_PORTAL = /[\\/]PublicPortalPage\.tsx$/

/**
 * For libraries and the icon set, the module graph does not show who uses which member. So `MEMBERS_IN_BASICS` lists
 * the members that both the public client portal and the frame use.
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

function isImportedByScreen(screen: RegExp, id: string, graph: ModuleGraph) {
  const importers = new Set([id])
  for (const module of importers)
    for (const importer of graph.getModuleInfo(module)?.importers ?? []) importers.add(importer)
  return [...importers].some((module) => screen.test(module))
}

/**
 * Returns 'basics' for a module that both the public client portal and the portal's frame use. Visitors of the client
 * portal then need not load the rest of the frame.
 */
function chooseBasicsChunk(id: string, graph: ModuleGraph) {
  if (MEMBERS_IN_BASICS.test(id)) return 'basics'
  if (LIBRARY_OR_ICON_SET.test(id)) return null
  return [PUBLIC_PORTAL, FIRST_SCREEN].every((screen) => isImportedByScreen(screen, id, graph)) ? 'basics' : null
}

/** A module is put into the first group that contains or imports it. */
export const CHUNK_GROUPS: Rolldown.CodeSplittingGroup[] = [
  // Keep React in its own file. The browser compiles two files at the same time, and React's file can stay cached after
  // an update.
  { name: 'react', test: REACT },
  { name: 'start', tags: ['$initial'], test: (id) => !ENTRY.test(id) },
  { name: chooseBasicsChunk, debugName: 'basics' },
  { name: 'frame', test: FIRST_SCREEN },
  { name: 'icons', test: ONE_ICON, minShareCount: 2 },
]
