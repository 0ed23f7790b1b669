import { useCallback, useState } from 'react'

type Refusal = { text: string; reason: string; after?: string }

/** Whoever types a name is looking at the screen. */
const mayBeScanned = ({ text }: Refusal) => /^\S*\d\S*$/.test(text)

/**
 * Why texts from the search box did not reach the ticket. A cashier who scans on is looking at the goods, so the next
 * scans do not hide that one is missing: it is told until that code is scanned again, a product is picked by hand, or
 * the ticket is charged (`lastSale` is the id of the one before it).
 */
export function useRefusals(lastSale?: string) {
  const [refusals, setRefusals] = useState<Refusal[]>([])

  const refuse = useCallback(
    (text: string, reason: string) =>
      setRefusals((held) => [
        ...held.filter((one) => one.after === lastSale && one.text !== text && mayBeScanned(one)),
        { text, reason, after: lastSale },
      ]),
    [lastSale],
  )
  /** Without a scanned code, the product was picked by hand. */
  const accept = useCallback(
    (code?: string) =>
      setRefusals((held) => (code ? held.filter((one) => one.text !== code && mayBeScanned(one)) : [])),
    [],
  )

  return { refusals: refusals.filter(({ after }) => after === lastSale), refuse, accept }
}
