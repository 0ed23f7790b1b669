import { asList, asRecord } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { cutText, firstDistinct, ownResults } from './resultReading.ts'

export type WebSource = { titulo: string; url: string; sitio: string; fragmento?: string }

const PER_RESULT = 8
const PER_TURN = 12

/** Addresses that differ only after 500 characters count as the same page. */
const pageKey = ({ url }: WebSource) => url.slice(0, 500)

function readSource(candidate: unknown, withExcerpt = false): WebSource[] {
  const { url, titulo, fragmento } = asRecord(candidate)
  const address = URL.parse(safeWebUrl(url) ?? '')
  if (!address || address.username || address.password) return []
  const sitio = address.hostname.replace(/^www\./i, '')
  const excerpt = withExcerpt ? cutText(fragmento, 300) : undefined
  return [{ url: address.href, sitio, titulo: cutText(titulo, 180) ?? sitio, fragmento: excerpt }]
}

function sourcesOfResult(result: Record<string, unknown>): WebSource[] {
  const sources = [
    ...asList(result.fuentes).flatMap((entry) => readSource(entry)),
    ...asList(result.resultados).flatMap((entry) => readSource(entry, true)),
    ...readSource(result.pantalla),
    ...readSource(result),
  ]
  return firstDistinct(sources, pageKey, PER_RESULT)
}

export const sourcesOf = (parts: MessagePart[]) =>
  firstDistinct(ownResults(parts).flatMap(sourcesOfResult), pageKey, PER_TURN)
