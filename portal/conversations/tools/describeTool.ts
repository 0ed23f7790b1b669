/*
 * Turns a tool call, or the state of a streaming assistant message, into one short sentence in
 * Spanish, English or Portuguese. A finished call runs through a chain of checks in which the
 * first match wins: failure, pending confirmation, the agent's own words, a describer for certain
 * tools, name prefixes, then the phrase table with a generic fallback. A running call takes a
 * shorter chain without describers. `streamingActivityText` looks at the last part of the message
 * to choose between that chain and a fixed text.
 */
import { asRecord, asText } from '#base/values.ts'
import { type Language, pickByLanguage } from '#locale/language.ts'
import type { AssistantMessage } from '../messageTypes.ts'
import { describeConsoleCommand, findFailurePhraseKey, statedAction } from './describeCall.ts'
import { describePortalVisit } from './describers/portalVisit.ts'
import { describeReconciliation } from './describers/reconciliation.ts'
import { describeScraperTest } from './describers/scraperTest.ts'
import { genericPhrase } from './genericPhrases.ts'
import { type PlatformNamer, renderPhrase } from './phrase.ts'
import { TOOL_DONE_PHRASES, TOOL_PROGRESS_PHRASES } from './toolPhrases.ts'

/**
 * Default when the caller passes no lookup: the raw platform id then appears in the sentence.
 */
const platformIdAsName: PlatformNamer = (id) => id

/** For these tools, a describer creates the sentence. The agent's own description of the step is not used. */
const OWN_DESCRIBER_TOOLS = new Set(['explorar_web', 'probar_scraper', 'conciliar'])

/**
 * Returning null for these tools lets the chain in `describeToolDone` go on to their describers; a
 * stated action would end it earlier.
 */
const agentDescriptionFor = (name: string, args: unknown) => (OWN_DESCRIBER_TOOLS.has(name) ? null : statedAction(args))

export function describeToolDone(
  toolName: string,
  args: unknown,
  ok: boolean | undefined,
  platformName = platformIdAsName,
  language: Language = 'es',
  result?: unknown,
): string {
  // An undefined `ok` counts as a failure too. `reintentado` is used when the result gives no
  // recognised reason.
  if (!ok) return genericPhrase(findFailurePhraseKey(result) ?? 'reintentado', language)
  // A result can wrap the real outcome and the name of the command behind it. With `{ brivok: {
  // comando: 'conciliar', resultado: r } }`, the sentence is the one for `conciliar` applied to
  // `r`, whatever `toolName` says. Without the wrapper, the raw result and `toolName` are used.
  const wrapper = asRecord(asRecord(result).brivok)
  const outcome = wrapper.resultado ?? result
  // Has to come before the sentences below: the call succeeded but the action did not run, and
  // they would report it as done.
  if (asRecord(outcome).no_ejecutado === true) return genericPhrase('pidioConfirmacion', language)

  const name = asText(wrapper.comando) || toolName
  const specificSentence =
    agentDescriptionFor(name, args) ?? (name === 'consola' ? describeConsoleCommand(args, language) : null)
  if (specificSentence) return specificSentence
  if (name === 'explorar_web') return describePortalVisit(asRecord(args), platformName, language)
  if (name === 'probar_scraper') return describeScraperTest(asRecord(args), outcome, platformName, language)
  if (name === 'conciliar') return describeReconciliation(outcome, language)
  if (name === 'solicitar_aprobacion') return genericPhrase('pedimosConfirmacion', language)
  // The prefix checks come before the table, so a table row whose name has one of these prefixes
  // would not be reached.
  if (name.startsWith('mcp_')) return genericPhrase('mcp', language)
  if (name.startsWith('plugin_')) return genericPhrase('plugin', language)
  const row = TOOL_DONE_PHRASES.get(name)
  return row ? renderPhrase(row, asRecord(args), platformName, language) : genericPhrase('consulta', language)
}

/** Returns a sentence such as "Reading the file". The caller adds the ellipsis. */
export function describeToolInProgress(
  name: string,
  args: unknown,
  platformName = platformIdAsName,
  language: Language = 'es',
) {
  const agentDescription = agentDescriptionFor(name, args)
  if (agentDescription) return agentDescription
  if (name.startsWith('mcp_')) return genericPhrase('mcpCorriendo', language)
  if (name.startsWith('plugin_')) return genericPhrase('pluginCorriendo', language)
  const row = TOOL_PROGRESS_PHRASES.get(name)
  return row ? renderPhrase(row, asRecord(args), platformName, language) : genericPhrase('consultando', language)
}

/** Whether there is a specific sentence for the reason why the call failed. */
export const hasKnownFailureReason = (result: unknown) => findFailurePhraseKey(result) !== undefined

export function streamingActivityText(
  message: Pick<AssistantMessage, 'streaming' | 'parts'> | null | undefined,
  platformName = platformIdAsName,
  language: Language = 'es',
): string | null {
  if (!message?.streaming) return null
  // With no parts yet, `last` is undefined and the switch ends in the default text.
  const last = message.parts.at(-1)
  switch (last?.kind) {
    case 'running':
      return `${describeToolInProgress(last.name, last.args, platformName, language)}…`
    case 'retry':
      return pickByLanguage(language, 'Reintentando…', 'Retrying…', 'Tentando de novo…')
    case 'text':
      return pickByLanguage(language, 'Escribiendo la respuesta…', 'Writing the answer…', 'Escrevendo a resposta…')
    default:
      return pickByLanguage(language, 'Pensando…', 'Thinking…', 'Pensando…')
  }
}
