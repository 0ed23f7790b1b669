import { foldForSearch } from '#base/text.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'

export const SEARCH_HIT_LIMIT = 20
export const MIN_QUERY_LENGTH = 2
const CHARS_BEFORE = 40
const CHARS_AFTER = 90

export type SearchHit = { turno: number; role: ChatMessage['role']; snippet: string; turnId: number }

/**
 * Returns the index of the query in the text, ignoring accents and case. `text` must be normalized (NFC), so that
 * removing the accents shifts no index.
 */
const indexOfQuery = (query: string, text: string) => foldForSearch(text).indexOf(foldForSearch(query.trim()))

/** Removes the Markdown syntax, so that a sentence is found and shown as the user reads it. */
const removeMarkdown = (markdown: string) =>
  markdown
    .replace(/^[\s|:-]+$/gm, '')
    .replace(/^\s*(?:(?:#+|[>|*+-])\s+)+/gm, '')
    .replace(/\s\|\s*$/gm, '')
    .replace(/\s\|\s/g, ' · ')
    .replace(/\[([^[\]]*)\]\([^)]*\)/g, '$1')
    .replace(/\*\*|`/g, '')

function getSearchableTexts(message: ChatMessage): string[] {
  if (message.role === 'user') return [message.text]
  return message.parts.flatMap((part) =>
    part.kind === 'text' || part.kind === 'notice' ? removeMarkdown(part.text) : [],
  )
}

function extractSnippet(query: string, raw: string): string | undefined {
  const text = raw.normalize().replace(/\s+/g, ' ').trim()
  const matchStart = indexOfQuery(query, text)
  if (matchStart < 0) return undefined
  const from = Math.max(0, matchStart - CHARS_BEFORE)
  const to = matchStart + query.length + CHARS_AFTER
  return `${from > 0 ? '…' : ''}${text.slice(from, to)}${to < text.length ? '…' : ''}`
}

/** Returns at most one hit for each message, oldest first. */
export function searchMessages(messages: ChatMessage[], query: string, limit = SEARCH_HIT_LIMIT): SearchHit[] {
  const needle = query.normalize().trim()
  const hits: SearchHit[] = []
  if (needle.length < MIN_QUERY_LENGTH) return hits
  let turn: { turno: number; turnId: number } | undefined
  for (const message of messages) {
    if (hits.length >= limit) break
    if (message.role === 'user') turn = { turno: (turn?.turno ?? 0) + 1, turnId: message.id }
    const snippet = getSearchableTexts(message)
      .map((text) => extractSnippet(needle, text))
      .find(Boolean)
    if (turn && snippet) hits.push({ ...turn, role: message.role, snippet })
  }
  return hits
}
