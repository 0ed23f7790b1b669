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
  /** Waits at any pace, until the user stops the answer or until POST `/__demo/conversations/release`. */
  | { type: 'hold' }
  /**
   * Ends the response to the message here, without `done`, like a lost connection. The run continues, and the page can
   * reconnect to it.
   */
  | { type: 'cut' }
  /** Ends the run here, as if the server had restarted. */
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
   * Usually omitted: the default is 10, and general topics have 1 to 5. If several scripts of the same priority match,
   * the one whose pattern and example cover most of the message answers, so let `when` match only this request. Use
   * more than 10 only for a text that a card or a trial sends, which no other script may answer.
   */
  priority?: number
  /** A generator runs while the answer is being sent, so its changes to the data happen at the right moment. */
  steps: Step[] | ((context: ScriptContext) => Iterable<Step>)
  /** The list of records that the answer needs. If it is empty, the agent says that there is no data yet. */
  reads?: RecordList
  /** The user needs all of these permissions. A script that delivers a file must include the one to export. */
  needs?: Permission | readonly Permission[]
  /** The answer is about the whole company, so users who see only some stores do not get it. */
  ofWholeCompany?: boolean
  /** Only scripts with this option answer a message with files. */
  takesFiles?: boolean
  /**
   * Responds with this error to the first `times` attempts to send the message, or to all if `times` is omitted. With
   * `afterRecording`, the server still stores the message and answers it.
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
export const trialFields = (name: string) => ({
  when: new RegExp(`^demo: ?${name}\\b`),
  example: `demo: ${name}`,
  priority: 100,
})
