import { useCallback, useRef } from 'react'
import { companyOf } from '#conversations/companies.ts'
import { returnToComposer, withdrawFromComposer } from '#conversations/composerBus.ts'
import type { SendOutcome } from '#conversations/messageTypes.ts'

/**
 * Sends what the user chose in a card or a dock. The dock leaves when the send begins, with whatever was typed into it,
 * so a refused answer goes to the composer. Answered anew in the dock, it must not stay there to be sent once more.
 */
export function useChoose(cid: string, send: (text: string) => Promise<SendOutcome>, draftId = cid) {
  const refused = useRef('')
  return useCallback(
    async (text: string) => {
      if (refused.current) withdrawFromComposer(draftId, refused.current)
      refused.current = ''
      const outcome = await send(text)
      if (outcome.status !== 'refused') return
      refused.current = text
      returnToComposer(draftId, { text, sociedad: companyOf(cid), reason: outcome.reason })
    },
    [cid, draftId, send],
  )
}
