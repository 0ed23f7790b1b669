// The server names an answer by how many requests follow it, so each new request renames every answer.
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useStore } from '#base/store.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { ChatMessage, UserMessage } from '#conversations/messageTypes.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { AnswerVote } from '#core/api/conversationRecords.ts'
import { runUserAction } from '#core/api/write.ts'

export type Verdict = Omit<AnswerVote, 'desde_el_final'>

/** `newest` is the last request that the server holds; `unsent` the places, from the end, of those it does not. */
type ServerView = { newest?: string | number; unsent: number[] }

const isUnsent = ({ unconfirmed, dbId }: UserMessage) => Boolean(unconfirmed) && dbId === undefined

/** Every answer on screen asks with each piece of streamed text, so it is worked out once for a list. */
const views = new WeakMap<ChatMessage[], ServerView>()

function serverView(cid: string): ServerView {
  const { messages } = getConversation(cid)
  let view = views.get(messages)
  if (!view) {
    const requests = messages.filter(isUserMessage).reverse()
    const newest = requests.find((request) => !isUnsent(request))
    const unsent = requests.flatMap((request, index) => (isUnsent(request) ? [index] : []))
    view = { newest: newest?.dbId ?? newest?.id, unsent }
    views.set(messages, view)
  }
  return view
}

/** A list is true only until the next request, which is why the newest one is a part of its key. */
const votesQuery = (cid: string, newest: ServerView['newest']) =>
  queryOptions({ queryKey: ['feedback', cid, newest], queryFn: () => apiClient.feedback(cid), staleTime: 60_000 })

/** The vote on one answer. A new one shows at once, and is taken back if the server does not store it. */
export function useAnswerVote(cid: string, fromEnd: number) {
  const cache = useQueryClient()
  const newest = useStore(conversationStore, () => serverView(cid).newest)
  const position =
    fromEnd - useStore(conversationStore, () => serverView(cid).unsent.filter((at) => at < fromEnd).length)
  const query = votesQuery(cid, newest)
  const votes = useQuery(query).data
  const current = votes?.find((vote) => vote.desde_el_final === position)
  const { mutateAsync, isPending, isError } = useMutation({
    mutationFn: (vote: AnswerVote) => runUserAction(() => apiClient.setFeedback(cid, vote)),
    scope: { id: `feedback ${cid}` },
  })

  function show(vote: AnswerVote | undefined) {
    cache.setQueryData(query.queryKey, (held = []) => [
      ...held.filter((other) => other.desde_el_final !== position),
      ...(vote?.valor ? [vote] : []),
    ])
  }

  /** Answers whether the vote was stored. */
  async function record(verdict: Verdict): Promise<boolean> {
    const vote = { desde_el_final: position, ...verdict }
    void cache.cancelQueries(query)
    show(vote)
    const stored = await mutateAsync(vote).then(
      () => true,
      () => false,
    )
    if (!stored) show(current)
    if (!stored || !votes || serverView(cid).newest !== newest) {
      void cache.invalidateQueries({ queryKey: ['feedback', cid] })
    }
    return stored
  }

  return { valor: current?.valor, record, saving: isPending, failed: isError }
}
