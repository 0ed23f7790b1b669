import { asText } from '#base/values.ts'

const SPEECH_MAX_CHARS = 12_000

/** Returns an answer without what cannot be read aloud: code, pictures, URLs and Markdown syntax. */
export function speechText(value: unknown): string {
  return asText(value)
    .replace(/```[\s\S]*?```/g, ' ')
    .replace(/`([^`]*)`/g, '$1')
    .replace(/!\[[^\]]*\]\([^)]*\)/g, ' ')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/https?:\/\/\S+/g, ' ')
    .replace(/[#>*_~]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, SPEECH_MAX_CHARS)
}
