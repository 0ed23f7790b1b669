import { useCallback, useState } from 'react'

type RejectedCode = { text: string; reason: string; lastSale?: string }

/** Whoever types a name is looking at the screen. */
const mayBeScanned = ({ text }: RejectedCode) => /^\S*\d\S*$/.test(text)

/**
 * Why texts from the search box did not reach the ticket. A cashier who scans on is looking at the goods, so the next
 * scans do not hide that one is missing: it is told until that code is scanned again, a product is picked by hand, or
 * the ticket is charged (`lastSale` is the id of the one before it).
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
  /** Without a scanned code, the product was picked by hand. */
  const clearRejected = useCallback(
    (code?: string) =>
      setRejectedCodes((held) => (code ? held.filter((one) => one.text !== code && mayBeScanned(one)) : [])),
    [],
  )

  return { rejectedCodes: rejectedCodes.filter(({ lastSale: after }) => after === lastSale), reject, clearRejected }
}
