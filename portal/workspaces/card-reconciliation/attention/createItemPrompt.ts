import { formatMoney } from '#locale/formatNumbers.ts'
import type { Texts } from '../texts.ts'
import type { AttentionItem } from './attentionLists.ts'

/**
 * Makes the text of a bank movement safe to quote in a prompt. The sender of a payment chooses this text, and could use
 * it to give instructions to the assistant. Without line breaks and quotation marks, the text cannot end its quotation.
 */
const removeQuotesAndLineBreaks = (text: string | null) =>
  `${text ?? ''}`.replace(/[\p{Quotation_Mark}\p{C}\s]+/gu, ' ').trim()

export function createItemPrompt({ kind, row, origin, date, amount }: AttentionItem, t: Texts) {
  const facts = { origin, date, amount: formatMoney(amount) }
  if (kind === 'sin_identificar')
    return t('rec.ask_credit', { ...facts, line: removeQuotesAndLineBreaks(row.descripcion) })
  if (kind === 'pendiente') return t('rec.ask_overdue', { ...facts, number: row.liquidacion })
  const compared = { gross: formatMoney(row.bruto), sales: formatMoney(row.ventas), count: row.cantidad_ventas }
  return t('rec.ask_difference', { ...facts, ...compared, number: row.liquidacion })
}
