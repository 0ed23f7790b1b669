import { hasPermission } from '#core/access.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import type { RoutePath } from '#core/routePaths.ts'
import { modulesIn } from '../modulesIn.ts'
import type { Ask } from './script.ts'

export type GuideArea = {
  /** Orders the areas; leave gaps. */
  index: number
  id: string
  titulo: string
  resumen: string
  icono: 'banknotes' | 'arrows' | 'document' | 'credit_card' | 'chart' | 'link' | 'bell' | 'globe' | 'sparkles'
  ruta?: RoutePath
  ruta_label?: string
  /** Without it nobody is led to `ruta`. Set it where an example reaches more people than the screen. */
  needs?: Permission
  /** What people call the things that are kept there. */
  words?: RegExp
  /** Each request is the `example` of a script, which a test checks. The first is the one that may be featured. */
  items: Array<[title: string, detail: string, request: string]>
}

/** The answer to "¿Qué podés hacer?": every module in `guide/` has one area as its default export. */
export const GUIDE_AREAS = modulesIn<GuideArea>(new URL('./guide/', import.meta.url))

/** Where to look for what the agent itself cannot answer or do. */
export function placesFor({ words, session }: Ask) {
  const places = GUIDE_AREAS.all().flatMap(({ ruta, titulo, needs, words: known }) =>
    ruta && known?.test(words) && (!needs || hasPermission(session.user.access, needs)) ? `[${titulo}](${ruta})` : [],
  )
  return places.length > 0 && `Fijate en ${places.join(' o en ')}.`
}
