import { useCallback, useState } from 'react'

type RejectedCode = { text: string; reason: string; lastSaleId?: string }

/**
 * Returns whether the text may be a scanned code. For a typed name, the message need not stay, because the user is
 * looking at the screen.
 */
const mayBeScannedCode = ({ text }: RejectedCode) => /^\S*\d\S*$/.test(text)

/**
 * Keeps the messages about codes that could not be added to the ticket, because cashiers do not look at the screen
 * while scanning. A message stays until its code is scanned again, a product is chosen by hand, or the ticket is
 * charged.
 */
export function useRejectedCodes(lastSaleId?: string) {
  const [rejectedCodes, setRejectedCodes] = useState<RejectedCode[]>([])

  const reject = useCallback(
    (text: string, reason: string) =>
      setRejectedCodes((messages) => [
        ...messages.filter(
          (message) => message.lastSaleId === lastSaleId && message.text !== text && mayBeScannedCode(message),
        ),
        { text, reason, lastSaleId },
      ]),
    [lastSaleId],
  )
  /**
   * Removes the message about `code`. If the cashier has chosen a product by hand, there is no code, and all messages
   * are removed.
   */
  const clearRejected = useCallback(
    (code?: string) =>
      setRejectedCodes((messages) =>
        code ? messages.filter((message) => message.text !== code && mayBeScannedCode(message)) : [],
      ),
    [],
  )

  return { rejectedCodes: rejectedCodes.filter((message) => message.lastSaleId === lastSaleId), reject, clearRejected }
}
