import { asNumber, asRecord } from '#base/values.ts'
import { currencySymbol, formatCents } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import type { Cents } from '#locale/money.ts'
import { changeTexts } from '#locale/texts/agentWork.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { type AppliedChange, PAYMENT_DETAILS } from '../cards/gatherAppliedChanges.ts'
import { lookUp, trimmedText } from '../cards/parts/cardValues.ts'

const MAX_META = 3
const COURTESY_LINE = /^(hecho|registramos tu solicitud)\.?$/i
const LABELED_LINE = /^([^:]{1,36}):(.*)$/s

const CHANGE_NAME_LABELS = /^(nombre|name|referencia|reference|cliente|proveedor|titulo|descripci[oó]n)$/
const CHANGE_AMOUNT_LABELS = /^(total|importe|amount|monto)$/
const CHANGE_META_LABELS =
  /^(fecha|date|medio|method|frecuencia|conceptos?|vencimiento|moneda|currency|estado|status|emisión automática|emision automatica)$/
const CHANGE_SKIPPED_LABELS = /^(type|point of sale|concept|activ[ao]|domicilio|documento|servicio (desde|hasta))$/

/** Labels that are translated into the user's language. */
const CHANGE_LABELS: Record<string, TextKey<typeof changeTexts>> = {
  reference: 'change.reference',
  referencia: 'change.reference',
  amount: 'change.amount',
  importe: 'change.amount',
  name: 'change.name',
  nombre: 'change.name',
  vencimiento: 'change.due',
  'emisión automática': 'change.auto_issue',
  'emision automatica': 'change.auto_issue',
}

/** Returns the total of an invoice, or of the invoice that a schedule repeats. */
export function invoiceTotalCents(record: Record<string, unknown>): Cents | undefined {
  const totalOf = ({ totals }: Record<string, unknown>) => asNumber(asRecord(totals).totalCents)
  return totalOf(record) ?? totalOf(asRecord(record.template))
}

/**
 * Parses the text that summarizes a change: `primary` names the changed record, `amount` is its amount,
 * `paymentDetails` are its bank accounts and remarks, and `meta` contains up to three other facts, such as a date.
 */
export function parseChangeSummary({ titulo, resumen, datos = {} }: AppliedChange, l: Language) {
  const t = textsIn(l, changeTexts)
  const seen = new Map<string, string>()
  const meta = new Set<string>()
  const paymentDetails = new Set<string>()
  let [primary, writtenAmount] = ['', '']

  for (const line of resumen.split('\n').map(trimmedText)) {
    const [, label, value = line] = LABELED_LINE.exec(line)?.map(trimmedText) ?? []
    if (!value || COURTESY_LINE.test(line)) continue
    // The next payments go to a supplier's new bank account, or to one in an invoice's remarks, in the company's address
    // or in what the assistant remembers. So such a line is shown in full, whatever its label is.
    if (PAYMENT_DETAILS.test(line)) {
      paymentDetails.add(line)
      continue
    }
    if (!label) {
      primary ||= line
      continue
    }
    const key = label.toLowerCase()
    if (CHANGE_SKIPPED_LABELS.test(key) || seen.has(key)) continue
    seen.set(key, value)
    const textKey = lookUp(CHANGE_LABELS, key)
    if (CHANGE_AMOUNT_LABELS.test(key) && !writtenAmount) writtenAmount = value
    else if (CHANGE_NAME_LABELS.test(key) && !primary) primary = value
    else if (textKey) meta.add(t(textKey, { value }))
    else meta.add(CHANGE_META_LABELS.test(key) ? value : `${label}: ${value}`)
  }

  const currency =
    trimmedText(datos.currency ?? asRecord(datos.template).currency) || seen.get('moneda') || seen.get('currency')
  const amountWithSymbol = /^[\d.,]+$/.test(writtenAmount)
    ? `${currency ? currencySymbol(currency) : '$'} ${writtenAmount}`
    : writtenAmount
  return {
    primary: primary || titulo,
    amount: amountWithSymbol || formatCents(invoiceTotalCents(datos), currency, ''),
    paymentDetails: [...paymentDetails],
    meta: [...meta].slice(0, MAX_META),
  }
}
