// How the portal's code is cut into files. Left alone, the bundler puts every icon into the entry, since one module
// declares them all, and cuts the first signed-in screen into a piece for each screen that shares something with it.
import { readFile } from 'node:fs/promises'
import type { Plugin, Rolldown } from 'vite'

const ICON_SET = /[\\/]brivokUiIcons\.ts$/
const ONE_ICON = /[\\/]brivokUiIcons\.ts\?icon=/
const REACT = /node_modules[\\/](react|react-dom|scheduler)[\\/]/
/** Kept out of the large file: an error made while a file's top level runs may have that whole file parsed again. */
const ENTRY = /(main\.tsx|\.html)$/
const FIRST_SCREEN = /portal[\\/](frame[\\/](Layout|lazyFramePage)|chat[\\/](AuthStart|ChatPage))\.tsx$/
const PUBLIC_PORTAL = /[\\/]PublicPortalPage\.tsx$/

/** Who imports one member of a set seems to import them all. Those that both sides use are therefore named here. */
const FROM_A_SET = /node_modules|brivokUiIcons/
const SHARED_MEMBERS =
  /@radix-ui[\\/]react-popover[\\/]|\?icon=(Alerts|ArrowUpRight|Check|Chevron(Down|Right|Up|UpDown)|CreditCard|DocumentText|Search)Icon$/

/** The imports of the icon set, and each icon's declaration by its name. */
async function readIconSet(file: string) {
  const [imports = '', ...declarations] = (await readFile(file, 'utf8')).split(/^(?=export const )/m)
  return { imports, icons: new Map(declarations.map((declaration) => [declaration.split(' ')[2], declaration])) }
}

/** Makes a module of each icon, so that one which a single area draws is fetched with that area. */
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
  const above = new Set([id])
  for (const module of above) for (const importer of graph.getModuleInfo(module)?.importers ?? []) above.add(importer)
  return [...above].some((module) => screen.test(module))
}

/** What the public client portal shares with the frame. In the frame's file, it would make strangers fetch all of that. */
function basics(id: string, graph: ModuleGraph) {
  if (SHARED_MEMBERS.test(id)) return 'basics'
  if (FROM_A_SET.test(id)) return null
  return [PUBLIC_PORTAL, FIRST_SCREEN].every((screen) => isImportedBy(screen, id, graph)) ? 'basics' : null
}

/** A module goes to the first group that reaches it. */
export const CHUNK_GROUPS: Rolldown.CodeSplittingGroup[] = [
  // Two files are compiled side by side, and React's stays in the browser's cache from one build to the next.
  { name: 'react', test: REACT },
  { name: 'start', tags: ['$initial'], test: (id) => !ENTRY.test(id) },
  { name: basics, debugName: 'basics' },
  { name: 'frame', test: FIRST_SCREEN },
  { name: 'icons', test: ONE_ICON, minShareCount: 2 },
]
