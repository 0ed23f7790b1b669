// The server identifies an answer by the number of questions after it. So the number of every answer changes with each
// new question.
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useStore } from '#base/store.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { ChatMessage, UserMessage } from '#conversations/messageTypes.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { AnswerVote } from '#core/api/conversationRecords.ts'
import { runUserAction } from '#core/api/write.ts'

export type AnswerFeedback = Omit<AnswerVote, 'desde_el_final'>

/**
 * Which questions of the user have reached the server. `newest` is the id of the last question that has arrived.
 * `unsent` contains the positions of the missing questions, counted from the end.
 */
type ServerQuestions = { newest?: string | number; unsent: number[] }

const isUnsent = ({ unconfirmed, dbId }: UserMessage) => Boolean(unconfirmed) && dbId === undefined

/**
 * Caches the result of `findQuestionsOnServer`, since every answer on screen calls it again for each piece of streamed
 * text.
 */
const questionsByMessages = new WeakMap<ChatMessage[], ServerQuestions>()

function findQuestionsOnServer(cid: string): ServerQuestions {
  const { messages } = getConversation(cid)
  let questions = questionsByMessages.get(messages)
  if (!questions) {
    const userMessages = messages.filter(isUserMessage).reverse()
    const newest = userMessages.find((message) => !isUnsent(message))
    const unsent = userMessages.flatMap((message, index) => (isUnsent(message) ? [index] : []))
    questions = { newest: newest?.dbId ?? newest?.id, unsent }
    questionsByMessages.set(messages, questions)
  }
  return questions
}

/** Each new question changes the numbers of all votes, so the newest question is part of the query key. */
const votesQuery = (cid: string, newest: ServerQuestions['newest']) =>
  queryOptions({ queryKey: ['feedback', cid, newest], queryFn: () => apiClient.feedback(cid), staleTime: 60_000 })

/**
 * Returns the user's vote on the answer that has `fromEnd` user messages after it. A new vote is shown at once, and
 * undone if the server does not save it.
 */
export function useAnswerVote(cid: string, fromEnd: number) {
  const cache = useQueryClient()
  const newest = useStore(conversationStore, () => findQuestionsOnServer(cid).newest)
  const position =
    fromEnd -
    useStore(conversationStore, () => findQuestionsOnServer(cid).unsent.filter((index) => index < fromEnd).length)
  const query = votesQuery(cid, newest)
  const votes = useQuery(query).data
  const current = votes?.find((vote) => vote.desde_el_final === position)
  const { mutateAsync } = useMutation({
    mutationFn: (vote: AnswerVote) => runUserAction(() => apiClient.setFeedback(cid, vote)),
    scope: { id: `feedback ${cid}` },
  })

  function setCachedVote(vote: AnswerVote | undefined) {
    cache.setQueryData(query.queryKey, (cachedVotes = []) => [
      ...cachedVotes.filter((other) => other.desde_el_final !== position),
      ...(vote?.valor ? [vote] : []),
    ])
  }

  /** Resolves to whether the vote was saved. */
  async function record(feedback: AnswerFeedback): Promise<boolean> {
    const vote = { desde_el_final: position, ...feedback }
    void cache.cancelQueries(query)
    setCachedVote(vote)
    const stored = await mutateAsync(vote).then(
      () => true,
      () => false,
    )
    if (!stored) setCachedVote(current)
    if (!stored || !votes || findQuestionsOnServer(cid).newest !== newest) {
      void cache.invalidateQueries({ queryKey: ['feedback', cid] })
    }
    return stored
  }

  return { valor: current?.valor, record }
}
