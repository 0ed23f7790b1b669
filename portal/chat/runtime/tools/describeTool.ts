/*
 * Puts an agent's tool calls into a sentence for the user, both while they run and after they end.
 * A finished call passes through a chain from the most specific source to a generic phrase, so
 * there is a sentence even for an unknown tool. The streaming text builds on the same phrases and
 * looks only at the newest part of the message.
 */
import { asRecord, asText } from '#base/values.ts'
import { type Language, pickByLanguage } from '#locale/language.ts'
import type { AssistantMessage } from '../messageTypes.ts'
import { genericPhrase } from './genericPhrases.ts'
import { OWN_DESCRIBER_TOOLS, OWN_DESCRIBERS } from './ownDescribers.ts'
import { describeConsoleCommand, failureReason, statedAction } from './readCall.ts'
import { type PlatformNamer, TOOL_DONE_PHRASES, TOOL_PROGRESS_PHRASES, type ToolPhraseTables } from './toolPhrases.ts'

const plainId: PlatformNamer = (id) => id

const stated = (name: string, args: unknown) => (OWN_DESCRIBER_TOOLS.has(name) ? null : statedAction(args))

/** The name comes from the agent, so "constructor" must not find a row. */
function rowOf(tables: ToolPhraseTables, name: string, language: Language) {
  // The requested language is tried first, then Spanish. If neither table has the row, the result
  // is undefined and the caller supplies a generic phrase.
  return [tables[language], tables.es].find((table) => Object.hasOwn(table, name))?.[name]
}

export function describeToolDone(
  called: string,
  args: unknown,
  ok: boolean | undefined,
  platformName = plainId,
  language: Language = 'es',
  result?: unknown,
): string {
  // An undefined `ok` takes this path as well as false. A failure without a recognised reason is
  // reported with the `reintentado` phrase.
  if (!ok) return genericPhrase(failureReason(result) ?? 'reintentado', language)
  const wrapper = asRecord(asRecord(result).brivok)
  // A call can succeed without having been carried out. This has to come before the descriptions
  // below, which would speak of the step as done.
  if (asRecord(wrapper.resultado ?? result).no_ejecutado === true) return genericPhrase('pidioConfirmacion', language)

  // A wrapped result names the command that really ran. That name replaces the called one, so the
  // lookups below describe the inner command.
  const name = asText(wrapper.comando) || called
  // `??` moves on only for null or undefined. An empty sentence ends this chain, but the
  // truthiness test after it still sends the call on to the general phrases.
  const particular =
    stated(name, args) ??
    (name === 'consola' ? describeConsoleCommand(args, language) : null) ??
    OWN_DESCRIBERS.get(name)?.({ args: asRecord(args), result: wrapper.resultado ?? result, platformName, language })
  if (particular) return particular
  if (name === 'solicitar_aprobacion') return genericPhrase('pedimosConfirmacion', language)
  // The prefixes are tested before the table, so a row whose name starts with `mcp_` or `plugin_`
  // would not be reached.
  if (name.startsWith('mcp_')) return genericPhrase('mcp', language)
  if (name.startsWith('plugin_')) return genericPhrase('plugin', language)
  return rowOf(TOOL_DONE_PHRASES, name, language)?.(asRecord(args), platformName) ?? genericPhrase('consulta', language)
}

/** Without the ellipsis, which whoever shows a running step adds. */
export function describeToolInProgress(name: string, args: unknown, platformName = plainId, language: Language = 'es') {
  const own = stated(name, args)
  if (own) return own
  if (name.startsWith('mcp_')) return genericPhrase('mcpCorriendo', language)
  if (name.startsWith('plugin_')) return genericPhrase('pluginCorriendo', language)
  const row = rowOf(TOOL_PROGRESS_PHRASES, name, language)
  return row?.(asRecord(args), platformName) ?? genericPhrase('consultando', language)
}

/** Whether the failure of a call has a sentence of its own. Only its result decides that. */
export const hasKnownFailureReason = (result: unknown) => failureReason(result) !== undefined

export function streamingActivityText(
  message: Pick<AssistantMessage, 'streaming' | 'parts'> | null | undefined,
  platformName = plainId,
  language: Language = 'es',
): string | null {
  if (!message?.streaming) return null
  const last = message.parts.at(-1)
  // The default covers a message that has no parts yet, where `last` is undefined, as well as
  // other kinds of part.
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
