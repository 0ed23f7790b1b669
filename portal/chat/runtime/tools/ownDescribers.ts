import type { Language } from '#locale/language.ts'
import type { PlatformNamer, ToolArguments } from './toolPhrases.ts'

export type FinishedCall = { args: ToolArguments; result: unknown; platformName: PlatformNamer; language: Language }

/** Tools whose sentence is ours to write: the agent's own description of the step is never used for them. */
export const OWN_DESCRIBER_TOOLS = new Set(['explorar_web', 'probar_scraper', 'conciliar'])

/** Their sentence once they have succeeded, by tool name; one that has none here gets the generic sentence. */
export const OWN_DESCRIBERS = new Map<string, (call: FinishedCall) => string>()
