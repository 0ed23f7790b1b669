// How the portal's code is cut into files. Left alone, the bundler puts every icon into the entry, since one module
// declares them all, and cuts the first signed-in screen into a piece for each screen that shares something with it.
import { readFile } from 'node:fs/promises'
import type { Plugin, Rolldown } from 'vite'

const ICON_SET = /[\\/]brivokUiIcons\.ts$/
const ONE_ICON = /[\\/]brivokUiIcons\.ts\?icon=/
const FIRST_SCREEN = /portal[\\/](frame[\\/]Layout|chat[\\/](AuthStart|ChatPage))\.tsx$/

/** The imports of the icon set, and each icon's declaration by its name. */
async function readIconSet(file: string) {
  const [imports = '', ...declarations] = (await readFile(file, 'utf8')).split(/^(?=export const )/m)
  return { imports, icons: new Map(declarations.map((declaration) => [declaration.split(' ')[2], declaration])) }
}

/** Makes a module of each icon, so that one which a single area draws is fetched with that area. */
export function iconsApart(): Plugin {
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

/** A module goes to the first group that reaches it. */
export const CHUNK_GROUPS: Rolldown.CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'] },
  { name: 'frame', test: FIRST_SCREEN },
  { name: 'icons', test: ONE_ICON, minShareCount: 2 },
]
