// A chat script defines which messages it answers, and the steps of the answer.
import type { Permission } from '#core/api/sessionRecords.ts'
import type { ChatRequest } from '#core/chat/chatRequest.ts'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import type { Session } from '../accounts.ts'
import type { Money } from '../company/money/records.ts'
import type { Trade } from '../company/trade/trade.ts'
import type { Demo } from '../demo.ts'
import type { Conversation, Upload } from './conversation.ts'

export type ScriptContext = {
  demo: Demo
  session: Session
  conversation: Conversation
  request: ChatRequest
  /** The message in lower case and without accents. */
  words: string
  uploads: Upload[]
  /** The day of the question. For the sample conversations it is in the past. */
  today: string
}

/**
 * One step of an answer: an event for the chat or an instruction for the run. The run itself adds the events
 * `user_message`, `title`, `usage` and `done`.
 */
export type Step =
  /**
   * An event for the chat. The run sends a text in small pieces, and announces a tool call `ms` milliseconds before its
   * result. It sends all other events unchanged.
   */
  | Exclude<ChatStreamEvent, { type: 'user_message' | 'done' }>
  | { type: 'wait'; ms: number }
  /** Pauses the answer until the user stops it or a POST to `/__demo/conversations/release` continues it. */
  | { type: 'hold' }
  /**
   * Simulates a lost connection: ends the response without `done`. The run continues, and the page can reconnect to it.
   */
  | { type: 'cut' }
  /** Simulates a restart of the server, which ends the run. */
  | { type: 'crash' }
  /** Another message of the user, sent during the turn. */
  | { type: 'interjection'; text: string }
  /** Stores what the agent offers to do. If the user then answers "yes", this request is carried out. */
  | { type: 'offer'; request: string }

export type Steps = Generator<Step, void, void>

export type RecordList = keyof Trade | Exclude<keyof Money, 'movementBySource'>

export type Script = {
  /** Matched against the message in lower case and without accents, `ScriptContext.words`. */
  when: RegExp
  /** A message that this script answers. A test checks that it selects this script and no other. */
  example: string
  /**
   * The script with the highest priority answers. The default is 10. Use 1 to 5 for a general topic, and more than 10
   * only for a fixed text that a card or a trial sends. If priorities are equal, the script that covers most of the
   * message answers, so let `when` match only this request.
   */
  priority?: number
  /** A generator can change data in the middle of the answer, because it runs while the answer is being sent. */
  steps: Step[] | ((context: ScriptContext) => Iterable<Step>)
  /** The records that the answer needs. If the organization has none, the agent says that there is no data yet. */
  reads?: RecordList
  /** The user needs all of these permissions. Include `exportar` if the script delivers a file. */
  needs?: Permission | readonly Permission[]
  /** The answer is about the whole company, so users who see only some stores do not get it. */
  ofWholeCompany?: boolean
  /** Only scripts with this option answer a message with files. */
  takesFiles?: boolean
  /**
   * Simulates an error: the first `times` attempts to send the message get this response, or all attempts if `times` is
   * omitted. With `afterRecording`, the server still stores and answers the message.
   */
  fails?: { status: number; error?: string; times?: number; afterRecording?: boolean }
}

export const think = (text: string, ms = 900): Step => ({ type: 'reasoning', text, ms })

export function toolCall(name: string, args: object, result: unknown, ms = 900): Step {
  return { type: 'tool', name, args, ok: true, result, ms }
}

/** Returns a step that sends these paragraphs of Markdown. Falsy paragraphs are left out. */
export function say(...paragraphs: Array<string | false | 0 | undefined>): Step {
  return { type: 'text', text: paragraphs.filter(Boolean).join('\n\n') }
}

export const offer = (request: string): Step => ({ type: 'offer', request })

/** Returns the fields of a script that answers the message "demo: <name>". */
export const createTrialScriptFields = (name: string) => ({
  when: new RegExp(`^demo: ?${name}\\b`),
  example: `demo: ${name}`,
  priority: 100,
})
