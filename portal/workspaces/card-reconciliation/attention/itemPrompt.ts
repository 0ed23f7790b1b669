import { formatMoney } from '#locale/formatNumbers.ts'
import type { Texts } from '../texts.ts'
import type { AttentionItem } from './attentionLists.ts'

/**
 * Whoever pays can write a bank line, and the prompt is the user's own word to an assistant that may change data.
 * On one line and without quotation marks, the text cannot step out of the quotation that it is put in.
 */
const toQuotableText = (text: string | null) => `${text ?? ''}`.replace(/[\p{Quotation_Mark}\p{C}\s]+/gu, ' ').trim()

export function itemPrompt({ kind, row, origin, date, amount }: AttentionItem, t: Texts) {
  const facts = { origin, date, amount: formatMoney(amount) }
  if (kind === 'sin_identificar') return t('rec.ask_credit', { ...facts, line: toQuotableText(row.descripcion) })
  if (kind === 'pendiente') return t('rec.ask_overdue', { ...facts, number: row.liquidacion })
  const compared = { gross: formatMoney(row.bruto), sales: formatMoney(row.ventas), count: row.cantidad_ventas }
  return t('rec.ask_difference', { ...facts, ...compared, number: row.liquidacion })
}
