import { asList, asRecord } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { directResultsOf, firstItemPerKey, parseShortText } from './directResults.ts'

export type WebSource = { titulo: string; url: string; sitio: string; fragmento?: string }

const MAX_PER_RESULT = 8
const MAX_PER_TURN = 12

/** URLs with the same first 500 characters count as the same page. */
const pageKey = ({ url }: WebSource) => url.slice(0, 500)

function parseSource(candidate: unknown, withExcerpt = false): WebSource[] {
  const { url, titulo, fragmento } = asRecord(candidate)
  const page = URL.parse(safeWebUrl(url) ?? '')
  if (!page || page.username || page.password) return []
  const sitio = page.hostname.replace(/^www\./i, '')
  const excerpt = withExcerpt ? parseShortText(fragmento, 300) : undefined
  return [{ url: page.href, sitio, titulo: parseShortText(titulo, 180) ?? sitio, fragmento: excerpt }]
}

function collectSourcesOfResult(result: Record<string, unknown>): WebSource[] {
  const sources = [
    ...asList(result.fuentes).flatMap((entry) => parseSource(entry)),
    ...asList(result.resultados).flatMap((entry) => parseSource(entry, true)),
    ...parseSource(result.pantalla),
    ...parseSource(result),
  ]
  return firstItemPerKey(sources, pageKey, MAX_PER_RESULT)
}

export const collectSources = (parts: MessagePart[]) =>
  firstItemPerKey(directResultsOf(parts).flatMap(collectSourcesOfResult), pageKey, MAX_PER_TURN)
