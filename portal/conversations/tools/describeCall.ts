// Sentences that do not come from the phrases of the called tool: for known errors and console commands, and the agent's
// own description of a step.
import { asRecord, asText } from '#base/values.ts'
import type { Language } from '#locale/language.ts'
import { type GenericPhraseKey, genericPhrase } from './genericPhrases.ts'

const FAILURES: Array<[RegExp, GenericPhraseKey]> = [
  [/no ten[eé]s permiso/i, 'sinPermiso'],
  [/demasiados registros/i, 'muchosDatos'],
  [/demasiados datos para el programa/i, 'memoria'],
  [/HTTP 403/i, 'http403'],
  [/HTTP 404/i, 'http404'],
  [/No existe la sociedad/i, 'sinSociedad'],
  [/tiene que tener tipo liquidaciones/i, 'fuenteFormato'],
  [/statement timeout|tardó demasiado/i, 'tardo'],
  [/se cruzó con otra escritura/i, 'cruzada'],
  [/falta Docker/i, 'sinDocker'],
  [/No hay un scraper para|No hay sitios aprobados/i, 'sinConexion'],
]

const SIGNS_OF_CODE = [
  /[{}[\]<>\\|=]/,
  /https?:/i,
  /\b[a-z]+(?:_[a-z\d]+)+\b/i,
  /\b(?:f|mp|f3)[_:-][\w:-]{4,}/i,
  /\d{3}/,
  /\$\s?\d/,
]

const CONSOLE_COMMANDS: Array<[RegExp, GenericPhraseKey]> = [
  [/\bbrivok\s+api\b/, 'leiDatos'],
  [/\bbrivok\s+(?!(?:list|help)\b)[a-z_]+\b/, 'consulteEmpresa'],
  [/\b(?:python3?|node|bun)\b/, 'hiceCuentas'],
]

const findPhraseKey = (rules: Array<[RegExp, GenericPhraseKey]>, text: string) =>
  rules.find(([pattern]) => pattern.test(text))?.[1]

export const findFailurePhraseKey = (result: unknown) => findPhraseKey(FAILURES, asText(asRecord(result).error))

/** Returns the agent's own description of a step, or null if it looks like code or has an unusual length. */
export function statedAction(args: unknown): string | null {
  const text = asText(asRecord(args).que_hago)
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/[.:;,]+$/, '')
  const readable = text.length >= 8 && text.length <= 140 && !SIGNS_OF_CODE.some((sign) => sign.test(text))
  return readable ? text : null
}

export function describeConsoleCommand(args: unknown, language: Language): string | null {
  const { comando, command } = asRecord(args)
  const phrase = findPhraseKey(CONSOLE_COMMANDS, asText(comando ?? command))
  return phrase ? genericPhrase(phrase, language) : null
}
