import { useCallback, useState } from 'react'

type RejectedCode = { text: string; reason: string; lastSale?: string }

/** Whether the text may be a scanned code. A user who types a name looks at the screen and needs no lasting message. */
const mayBeScanned = ({ text }: RejectedCode) => /^\S*\d\S*$/.test(text)

/**
 * Keeps the messages about codes that could not be added to the ticket. A cashier who goes on scanning does not look at
 * the screen, so further scans must not hide a message. It stays until the same code is scanned again, a product is
 * picked by hand, or the ticket is charged, which changes `lastSale`, the id of the last sale.
 */
export function useRejectedCodes(lastSale?: string) {
  const [rejectedCodes, setRejectedCodes] = useState<RejectedCode[]>([])

  const reject = useCallback(
    (text: string, reason: string) =>
      setRejectedCodes((held) => [
        ...held.filter((one) => one.lastSale === lastSale && one.text !== text && mayBeScanned(one)),
        { text, reason, lastSale },
      ]),
    [lastSale],
  )
  /**
   * Removes the message about a scanned code. Without a code, the product was picked by hand, which removes all
   * messages.
   */
  const clearRejected = useCallback(
    (code?: string) =>
      setRejectedCodes((held) => (code ? held.filter((one) => one.text !== code && mayBeScanned(one)) : [])),
    [],
  )

  return { rejectedCodes: rejectedCodes.filter(({ lastSale: after }) => after === lastSale), reject, clearRejected }
}
