import { useCallback, useState } from 'react'

type RejectedCode = { text: string; reason: string; lastSaleId?: string }

/** Whether the text may be a scanned code. A user who types a name looks at the screen and needs no lasting message. */
const mayBeScanned = ({ text }: RejectedCode) => /^\S*\d\S*$/.test(text)

/**
 * Keeps the messages about codes that could not be added to the ticket. A cashier who goes on scanning does not look at
 * the screen, so further scans must not hide a message. It stays until the same code is scanned again, a product is
 * picked by hand, or the ticket is charged, which changes `lastSaleId`.
 */
export function useRejectedCodes(lastSaleId?: string) {
  const [rejectedCodes, setRejectedCodes] = useState<RejectedCode[]>([])

  const reject = useCallback(
    (text: string, reason: string) =>
      setRejectedCodes((messages) => [
        ...messages.filter(
          (message) => message.lastSaleId === lastSaleId && message.text !== text && mayBeScanned(message),
        ),
        { text, reason, lastSaleId },
      ]),
    [lastSaleId],
  )
  /**
   * Removes the message about a scanned code. Without a code, the product was picked by hand, which removes all
   * messages.
   */
  const clearRejected = useCallback(
    (code?: string) =>
      setRejectedCodes((messages) =>
        code ? messages.filter((message) => message.text !== code && mayBeScanned(message)) : [],
      ),
    [],
  )

  return { rejectedCodes: rejectedCodes.filter((message) => message.lastSaleId === lastSaleId), reject, clearRejected }
}
