import { addFullStop } from '#base/text.ts'
import type { Invoice, InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type {
  ContractAction,
  ContractState,
  ContractTerms,
  RecurringContract,
} from '#core/api/invoicing/recurringRecords.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { addDays, addMonths, businessToday, monthOf } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatInvoiceTotal } from '../bulk/baseInvoices.ts'
import { CONTRACT_FREQUENCIES, issuerModeLabel } from '../bulk/labels.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { INVOICE_STATE_LABELS } from '../invoice/states.ts'

export const CONTRACT_STATE_LABELS: Record<ContractState, string> = {
  active: 'Activo',
  paused: 'Pausado',
  ended: 'Vigencia terminada',
  cancelled: 'Finalizado',
}

export const CONTRACT_STATE_TONES: Record<ContractState, PillTone> = {
  active: 'ok',
  paused: 'warn',
  ended: 'neutral',
  cancelled: 'neutral',
}

export const CONTRACT_DOCUMENT_LABELS: Record<InvoiceState, string> = {
  ...INVOICE_STATE_LABELS,
  rejected: 'Para revisar',
}

const PAST_DATES_NOTE = 'Las fechas anteriores a hoy también se prepararán.'

const BASE_STAYS_DRAFT_NOTE =
  'La factura de base sigue como borrador. Si la emitís además de las del abono, podés cobrarle dos veces al cliente.'

const ACTION_TITLES = { pause: 'Pausar abono', resume: 'Reanudar abono', cancel: 'Finalizar contrato' }

export const formatContractPeriod = ({ startDate, endDate }: ContractTerms, openEndedText: string) =>
  `Desde ${formatDate(startDate)}${endDate ? ` hasta ${formatDate(endDate)}` : openEndedText}`

export function contractActionDialog(action: ContractAction, contract: RecurringContract) {
  const { autoEmit, nextDate, totalCents, currency, customer, mode } = contract
  const message =
    action === 'resume'
      ? `${addFullStop(`Volvemos a ${autoEmit ? 'emitir' : 'preparar borradores'} desde ${formatDate(nextDate)}, por ${formatAmount(totalCents, currency)} cada período, para ${customer}`)} El emisor está en ${issuerModeLabel(mode)}.${nextDate < businessToday() ? ` ${PAST_DATES_NOTE}` : ''}`
      : 'Se detienen las próximas facturas del abono. Los comprobantes ya preparados o enviados a emitir se conservan.'
  return { title: ACTION_TITLES[action], confirm: ACTION_TITLES[action], message, danger: action === 'cancel' }
}

/** Returns a line that names the issuer if there are several, because two companies may bill the same customer. */
const issuerNote = ({ issuerId }: Invoice, issuers: Issuer[]) =>
  issuers.length > 1 ? issuers.filter(({ id }) => id === issuerId).map(({ name }) => `Emisor: ${name}`) : []

const PERIOD_MONTHS = { monthly: 1, quarterly: 3, yearly: 12 }

/** Returns a note if the first date of a contract bills a period that the base invoice has already billed. */
function billedPeriodNote(
  { frequency, nextDate }: Pick<ContractTerms, 'frequency' | 'nextDate'>,
  { state, date }: Invoice,
): string[] {
  const isBilled =
    state === 'issued' &&
    (frequency === 'weekly'
      ? nextDate < addDays(date, 7)
      : monthOf(nextDate) < addMonths(monthOf(date), PERIOD_MONTHS[frequency]))
  return isBilled
    ? [
        `La factura de base ya se emitió el ${formatDate(date)}. Con esa primera fecha, podés cobrarle dos veces el mismo período al cliente.`,
      ]
    : []
}

/**
 * `isNewBase`: whether the user has just chosen `base`. If not, `base` is the contract's own copy, whose state may be
 * outdated.
 */
export function contractSaveDialog(terms: ContractTerms, base: Invoice, issuers: Issuer[], isNewBase: boolean) {
  const { name, frequency, nextDate, autoEmit } = terms
  // New vouchers are issued in the issuer's current mode, which may differ from the mode of the base invoice.
  const issuer = issuers.find(({ id }) => id === base.issuerId)
  const mode = issuerModeLabel(issuer?.mode)
  const outcome = autoEmit ? `Emitiremos automáticamente en ${mode}.` : 'Prepararemos borradores para revisar.'
  return {
    title: autoEmit ? 'Autorizar abono recurrente' : 'Guardar abono',
    confirm: autoEmit ? 'Autorizar abono' : 'Guardar abono',
    message: [
      `${base.customer?.name ?? 'Sin identificar'} · ${name}`,
      ...issuerNote(base, issuers),
      `${formatInvoiceTotal(base)} por período ${CONTRACT_FREQUENCIES[frequency].toLowerCase()}, con los conceptos que revisaste.`,
      `${formatContractPeriod(terms, ', sin fecha de cierre')}. Primera fecha: ${formatDate(nextDate)}.`,
      nextDate < businessToday() ? `${outcome} ${PAST_DATES_NOTE}` : outcome,
      ...(isNewBase ? (base.state === 'draft' ? [BASE_STAYS_DRAFT_NOTE] : billedPeriodNote(terms, base)) : []),
    ].join('\n'),
  }
}
