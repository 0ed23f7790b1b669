import { hasPermission } from '#core/access.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import type { RoutePath } from '#core/routePaths.ts'
import { modulesIn } from '../modulesIn.ts'
import type { ScriptContext } from './script.ts'

export type GuideArea = {
  /** The sort position among the areas. Leave gaps for new areas. */
  index: number
  id: string
  titulo: string
  resumen: string
  icono: 'banknotes' | 'arrows' | 'document' | 'credit_card' | 'chart' | 'link' | 'bell' | 'globe' | 'sparkles'
  ruta?: RoutePath
  ruta_label?: string
  /** The permission for the link to `ruta`. Set it only if users without this permission can still use the examples. */
  needs?: Permission
  /** Matches the words that users have for this area. */
  words?: RegExp
  /**
   * The examples. Each `request` must be the `example` of a script, which a test checks. Only the first item can be
   * among the highlighted examples.
   */
  items: Array<[title: string, detail: string, request: string]>
}

/** The areas in the answer to "¿Qué podés hacer?". Every module in `guide/` has one as its default export. */
export const GUIDE_AREAS = modulesIn<GuideArea>(new URL('./guide/', import.meta.url))

/** Returns a sentence with links to the screens where users can do what the agent cannot. */
export function screenLinksFor({ words, session }: ScriptContext) {
  const links = GUIDE_AREAS.all().flatMap(({ ruta, titulo, needs, words: wordPattern }) =>
    ruta && wordPattern?.test(words) && (!needs || hasPermission(session.user.access, needs))
      ? `[${titulo}](${ruta})`
      : [],
  )
  return links.length > 0 && `Fijate en ${links.join(' o en ')}.`
}
