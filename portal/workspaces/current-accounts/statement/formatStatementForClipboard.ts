import type { AccountSide, AccountStatement } from '#core/api/currentAccountRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { AccountTexts } from '../accountTexts.ts'

/**
 * Returns a summary that the user can send to the customer or supplier. Abbreviations such as "vto" are the same in
 * every language.
 */
export function formatStatementForClipboard(
  { contraparte, abiertos }: AccountStatement,
  side: AccountSide,
  t: AccountTexts,
) {
  const { nombre, cuit, saldo, vencido, moneda } = contraparte
  const documents = abiertos.map((open) => {
    const due = open.vencimiento ? ` · vto ${formatDate(open.vencimiento)}` : ''
    const late = open.dias_atraso > 0 ? ` [${open.dias_atraso}d atraso]` : ''
    return `• ${open.tipo} ${open.numero} (${formatDate(open.fecha)}${due}): ${formatMoney(open.saldo, moneda)}${late}`
  })
  return [
    t(`cc.summary_${side}`, { name: cuit ? `${nombre} (CUIT ${cuit})` : nombre }),
    `${t('cc.outstanding')}: ${formatMoney(saldo, moneda)}`,
    ...(vencido > 0 ? [`${t('cc.overdue')}: ${formatMoney(vencido, moneda)}`] : []),
    '',
    ...documents,
  ].join('\n')
}
