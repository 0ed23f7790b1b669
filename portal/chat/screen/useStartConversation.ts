import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { type ReturnedMessage, returnToComposer } from '#conversations/composerBus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { conversationsQuery } from '#core/queries.ts'
import { sendFromChat, wasReceived } from './sendFromChat.ts'

export type FirstMessage = Omit<ReturnedMessage, 'reason'>

/** Until its conversation exists a message stands nowhere, so a page that closes meanwhile leaves it in the draft. */
async function createConversationFor({ text }: FirstMessage) {
  const keep = () => returnToComposer(undefined, { text, reason: '' })
  addEventListener('pagehide', keep)
  try {
    return await apiClient.createConversation()
  } finally {
    removeEventListener('pagehide', keep)
  }
}

/**
 * `start` opens a new conversation with a message, and answers whether the server has received it. It rejects when the
 * conversation cannot be created. A message that is refused after that waits in the new conversation's composer.
 */
export function useStartConversation() {
  const cache = useQueryClient()
  const navigate = useNavigate()
  const [starting, setStarting] = useState(false)
  const shown = useRef(false)
  useEffect(() => {
    shown.current = true
    return () => {
      shown.current = false
    }
  }, [])

  async function start(message: FirstMessage): Promise<boolean> {
    setStarting(true)
    try {
      const { id } = await createConversationFor(message)
      const { text, files, sociedad, origin } = message
      const ended = sendFromChat(id, text, { files, sociedad, ...origin }).then((outcome) => {
        if (outcome.status === 'refused') returnToComposer(id, { ...message, reason: outcome.reason })
      })
      const received = wasReceived(id, ended)
      void cache.invalidateQueries(conversationsQuery)
      // Whoever has gone elsewhere during the wait is not pulled back.
      if (shown.current) void navigate(`/c/${encodeURIComponent(id)}`)
      return await received
    } finally {
      setStarting(false)
    }
  }

  return { start, starting }
}
