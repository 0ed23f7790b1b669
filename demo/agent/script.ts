// What a script of the demonstration agent is made of.
import type { Permission } from '#core/api/sessionRecords.ts'
import type { ChatRequest } from '#core/chat/chatRequest.ts'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import type { Session } from '../accounts.ts'
import type { Money } from '../company/money/records.ts'
import type { Trade } from '../company/trade/trade.ts'
import type { Demo } from '../demo.ts'
import type { Conversation, Upload } from './conversation.ts'

export type Ask = {
  demo: Demo
  session: Session
  conversation: Conversation
  request: ChatRequest
  /** The message in lower case and without accents. */
  words: string
  uploads: Upload[]
  /** The day on which it is asked, which for the sample conversations lies in the past. */
  today: string
}

/** The run itself sends the question's `user_message`, the `title`, and at the end `usage` and `done`. */
export type Step =
  /** A text goes out in small pieces; a `tool` is announced and takes its `ms`; the others go out as they stand. */
  | Exclude<ChatStreamEvent, { type: 'user_message' | 'done' }>
  | { type: 'wait'; ms: number }
  /** Stands still, whatever the pace, until the user stops the run or POST `/__demo/conversations/release`. */
  | { type: 'hold' }
  /** The answer to the send ends here without `done`. The run goes on, and can be joined. */
  | { type: 'cut' }
  /** The run dies here, as in a restart of the server. */
  | { type: 'crash' }
  /** A further message of the user joins the turn. */
  | { type: 'interjection'; text: string }
  /** If the user's next message is a yes, it stands for this request. */
  | { type: 'offer'; request: string }

export type Steps = Generator<Step, void, void>

export type RecordList = keyof Trade | Exclude<keyof Money, 'movementBySource'>

export type Script = {
  /** Tried on `Ask.words`. */
  when: RegExp
  /** A question as a user would write it. A test sends it, and names the script that takes it away from this one. */
  example: string
  /**
   * Leave it out, and word `when` for your own request only: 10, above the general topics (1 to 5), is then shared
   * by all areas, and among equals the script whose pattern and example account for most of the message answers.
   * More than 10 is for a text that a card or a trial sends, which nothing else may take.
   */
  priority?: number
  /** A generator runs step by step, so what it changes in the demo changes at the right moment. */
  steps: Step[] | ((ask: Ask) => Iterable<Step>)
  /** The records without which it has nothing to tell. */
  reads?: RecordList
  /** All of them. Whoever may not export gets no file, so a script that hands one out says so. */
  needs?: Permission | readonly Permission[]
  /** Tells of what is no single store's, so it is not for a colleague who sees only some. */
  ofWholeCompany?: boolean
  /** A message that carries files is answered only by scripts that say so. */
  takesFiles?: boolean
  /** The first `times` sends of the message (every one when absent) are answered with this status. */
  fails?: { status: number; error?: string; times?: number; afterRecording?: boolean }
}

export const think = (text: string, ms = 900): Step => ({ type: 'reasoning', text, ms })

export function tool(name: string, args: object, result: unknown, ms = 900): Step {
  return { type: 'tool', name, args, ok: true, result, ms }
}

/** Paragraphs of Markdown; those that do not apply may be left falsy. */
export function say(...paragraphs: Array<string | false | 0 | undefined>): Step {
  return { type: 'text', text: paragraphs.filter(Boolean).join('\n\n') }
}

export const offer = (request: string): Step => ({ type: 'offer', request })

/** Makes a script the answer to "demo: <name>". */
export const trial = (name: string) => ({
  when: new RegExp(`^demo: ?${name}\\b`),
  example: `demo: ${name}`,
  priority: 100,
})
