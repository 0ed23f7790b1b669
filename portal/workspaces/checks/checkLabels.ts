import type { CheckRecord } from '#core/api/checkRecords.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { checkTexts } from '#locale/texts/checks.ts'
import { useTexts } from '#locale/translate.ts'

export const useCheckTexts = () => useTexts(analyticsTexts, checkTexts)
export type CheckTexts = ReturnType<typeof useCheckTexts>

/** Returns the number of a check, or its id, since some banks report no number. */
export const numberOrIdOfCheck = ({ numero, ext_id }: Pick<CheckRecord, 'numero' | 'ext_id'>) => numero || ext_id

export const directionLabel = (direction: string, t: CheckTexts) =>
  t(direction === 'recibido' ? 'chk.received' : 'chk.issued')

/**
 * Returns the counterparty of a check: the issuer if the company has received the check, or the payee if it has issued
 * the check. If both are known, `other` is a text that names the one who is not the counterparty.
 */
export function counterpartyOf(check: CheckRecord, t: CheckTexts) {
  const issuer = { name: check.emisor, document: check.emisor_cuit, label: 'chk.from' } as const
  const payee = { name: check.emitido_a, document: check.emitido_a_doc, label: 'chk.to' } as const
  const [first, second] = check.direccion === 'recibido' ? [issuer, payee] : [payee, issuer]
  const name = first.name || second.name
  // If both parties are known, never show the tax id of one with the name of the other.
  const document =
    first.name && second.name && first.name !== second.name ? first.document : first.document || second.document
  return { name, document, other: second.name && second.name !== name ? t(second.label, { name: second.name }) : null }
}
