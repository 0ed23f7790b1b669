import { type AnswerCheck, anyReply } from './answers.ts'
import type { RequestPath } from './path.ts'
import type { Kind } from './write.ts'

/** What a request function is given. The type of its answer comes from `answer`, so that nobody reads what was not checked. */
export type Call<Reply> = Kind<Reply> & {
  answer: AnswerCheck<Reply>
  method?: string
  body?: unknown
  signal?: AbortSignal
}

type Write = {
  /** `answer` says what somebody reads of the reply. */
  <Reply>(path: RequestPath, body: unknown, kind: Kind<Reply> & { answer: AnswerCheck<Reply> }): Promise<Reply>
  (path: RequestPath, body?: unknown, kind?: Kind): Promise<unknown>
}

/** The verbs of a request function. */
export function verbsOf(request: <Reply>(path: RequestPath, call: Call<Reply>) => Promise<Reply>) {
  const write =
    (method: string): Write =>
    (path: RequestPath, body?: unknown, kind?: Kind) =>
      request(path, { answer: anyReply, ...kind, method, body })
  const post = write('POST')
  return {
    get: <Reply>(path: RequestPath, answer: AnswerCheck<Reply>, signal?: AbortSignal) =>
      request(path, { answer, signal }),
    post,
    put: write('PUT'),
    patch: write('PATCH'),
    del: write('DELETE'),
    /** A POST that changes nothing: it only reads, or opens another service's page. */
    ask: <Reply>(path: RequestPath, body: unknown, answer: AnswerCheck<Reply>) =>
      post(path, body, { reads: true, answer }),
  }
}
