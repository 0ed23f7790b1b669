// The parts of a chat script.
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

/** An event or an instruction for the run, which adds `user_message`, `title`, `usage` and `done` itself. */
export type Step =
  /** A text is sent in small pieces. A `tool` is announced first and takes `ms`. The others are sent unchanged. */
  | Exclude<ChatStreamEvent, { type: 'user_message' | 'done' }>
  | { type: 'wait'; ms: number }
  /** Waits, whatever the pace, until the user stops the run or until POST `/__demo/conversations/release`. */
  | { type: 'hold' }
  /** Ends the response to the message here, without `done`. The run continues, and a page can reconnect to it. */
  | { type: 'cut' }
  /** Ends the run here, as if the server had restarted. */
  | { type: 'crash' }
  /** Another message of the user, sent during the turn. */
  | { type: 'interjection'; text: string }
  /** If the user's next message is a yes, it stands for this request. */
  | { type: 'offer'; request: string }

export type Steps = Generator<Step, void, void>

export type RecordList = keyof Trade | Exclude<keyof Money, 'movementBySource'>

export type Script = {
  /** Matched against `ScriptContext.words`. */
  when: RegExp
  /** A question as a user would write it. A test checks that it selects this script and not another one. */
  example: string
  /**
   * Leave it out, and make `when` match only your own request. All areas then share the default of 10, above the
   * general topics (1 to 5). Among equals, the script whose pattern and example cover most of the message answers. Use
   * more than 10 only for a text that a card or a trial sends, which no other script may answer.
   */
  priority?: number
  /** A generator runs step by step, so its changes to the demo's data happen at the right moment. */
  steps: Step[] | ((context: ScriptContext) => Iterable<Step>)
  /** The list that must not be empty. Without it, the script would have nothing to answer. */
  reads?: RecordList
  /** The user needs all of these permissions. A script that delivers a file must include the one to export. */
  needs?: Permission | readonly Permission[]
  /** The answer is about the whole company, so users who see only some stores do not get it. */
  ofWholeCompany?: boolean
  /** Only scripts with this option answer a message with files. */
  takesFiles?: boolean
  /** The first `times` attempts to send the message get this status, or all of them if `times` is omitted. */
  fails?: { status: number; error?: string; times?: number; afterRecording?: boolean }
}

export const think = (text: string, ms = 900): Step => ({ type: 'reasoning', text, ms })

export function toolCall(name: string, args: object, result: unknown, ms = 900): Step {
  return { type: 'tool', name, args, ok: true, result, ms }
}

/** Returns paragraphs of Markdown as a step. Falsy ones are left out. */
export function say(...paragraphs: Array<string | false | 0 | undefined>): Step {
  return { type: 'text', text: paragraphs.filter(Boolean).join('\n\n') }
}

export const offer = (request: string): Step => ({ type: 'offer', request })

/** Returns the fields that make a script the answer to "demo: <name>". */
export const trialFields = (name: string) => ({
  when: new RegExp(`^demo: ?${name}\\b`),
  example: `demo: ${name}`,
  priority: 100,
})
