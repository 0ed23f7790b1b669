import { useCallback, useRef } from 'react'
import { companyOfUntypedMessage } from '#conversations/companies.ts'
import { returnMessageToComposer, withdrawFromComposer } from '#conversations/composerBus.ts'
import type { SendOutcome } from '#conversations/messageTypes.ts'

/**
 * Returns a function that sends what the user chose in a card or a box above the composer. The box closes when sending
 * begins, so a rejected choice is put into the composer. If the user then makes another choice, the rejected one is
 * removed from the composer, so that it is not sent too.
 */
export function useSendChoice(cid: string, send: (text: string) => Promise<SendOutcome>, draftId = cid) {
  const rejectedText = useRef('')
  return useCallback(
    async (text: string) => {
      if (rejectedText.current) withdrawFromComposer(draftId, rejectedText.current)
      rejectedText.current = ''
      const outcome = await send(text)
      if (outcome.status !== 'rejected') return
      rejectedText.current = text
      returnMessageToComposer(draftId, { text, sociedad: companyOfUntypedMessage(cid), reason: outcome.reason })
    },
    [cid, draftId, send],
  )
}
