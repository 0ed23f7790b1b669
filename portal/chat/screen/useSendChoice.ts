import { useCallback, useRef } from 'react'
import { defaultMessageCompany } from '#conversations/companies.ts'
import { returnToComposer, withdrawFromComposer } from '#conversations/composerBus.ts'
import type { SendOutcome } from '#conversations/messageTypes.ts'

/**
 * Returns a function that sends what the user chose in a card or a dock. The dock unmounts when sending begins, so a
 * rejected choice is put into the composer. It is removed from there if the user chooses again in the dock: otherwise
 * it could be sent a second time.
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
      returnToComposer(draftId, { text, sociedad: defaultMessageCompany(cid), reason: outcome.reason })
    },
    [cid, draftId, send],
  )
}
