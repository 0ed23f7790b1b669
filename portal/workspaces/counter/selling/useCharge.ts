import { useRef } from 'react'
import { ignoreDoubleClick } from '#base/press.ts'
import type { Store } from '#base/store.ts'
import { isOutcomeUnknown } from '#core/api/errors.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { centsToMoney } from '../../shared/figures.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { posApi } from '../posApi.ts'
import { type CashShift, isOpen, type PosSale } from '../records.ts'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { type Charge, findMatchingSale, nextTicketAfter, saleOf, type Ticket } from './ticket.ts'

const chargedMessage = ({ numero, totalCentavos, moneda }: PosSale) =>
  `Venta #${numero} cobrada por ${centsToMoney(totalCentavos, moneda)}. Stock descontado.`

const confirmChargeAgain = () =>
  confirmDialog({
    title: 'Quizás ya esté cobrada',
    message:
      'No supimos cómo terminó el cobro anterior de este ticket. No encontramos una venta igual, pero puede aparecer: mirá «Ventas del turno» antes de cobrarlo de nuevo, o quedaría dos veces.',
    confirm: 'Cobrar de nuevo',
  })

/**
 * Charges the ticket. After a lost answer a sale like it is looked for, at once and before another try, and the cashier
 * is asked about it: taken for this one by itself, a colleague's would leave this customer's unrecorded.
 */
export function useCharge(
  ticket: Store<Ticket>,
  writes: Writes,
  { setLastSale, writes: saleWrites }: SaleActions,
  sales: PosSale[] | undefined,
) {
  // The last ones may not be in the list yet: the next customer is charged while it is being read.
  const chargedIds = useRef(new Set<string>())

  function finishCharge(sale: PosSale, sent: Ticket) {
    chargedIds.current.add(sale.id)
    ticket.update((held) => nextTicketAfter(held, sent))
    setLastSale(sale)
    return sale
  }

  const replaceCharge = (charge: Charge, now?: Charge) =>
    ticket.update((held) => (held.charge === charge ? { ...held, charge: now } : held))

  async function lookForSale(charge: Charge) {
    const found = findMatchingSale(await posApi.ventas(charge.sale.shiftId), charge)
    replaceCharge(charge, { ...charge, found })
    return found
  }

  async function send(shift: CashShift) {
    if (!isOpen(shift)) throw new Error('Abrí un turno de caja antes de cobrar.')
    const { charge: earlier, ...sent } = ticket.get()
    if (earlier && ((await lookForSale(earlier)) || !(await confirmChargeAgain()))) return
    const charge: Charge = {
      sent,
      sale: saleOf(sent, shift.id),
      excludedIds: new Set([
        ...(sales ?? []).map(({ id }) => id),
        ...chargedIds.current,
        ...(earlier?.excludedIds ?? []),
      ]),
    }
    ticket.update((held) => ({ ...held, charge }))
    try {
      return finishCharge(await posApi.registrarVenta(charge.sale), sent)
    } catch (error) {
      if (isOutcomeUnknown(error)) await lookForSale(charge).catch(() => undefined)
      else replaceCharge(charge, earlier)
      throw error
    }
  }

  return {
    charge(shift: CashShift) {
      saleWrites.dismiss()
      return writes.run(
        'sale',
        () => send(shift),
        (sale) => (sale ? chargedMessage(sale) : ''),
        undefined,
        // The next customer is not kept waiting for the lists.
        { safeToRepeat: true, refreshInBackground: true },
      )
    },
    /** What the cashier says about the sale that was found. */
    answer(charge: Charge, found: PosSale, isThisOne: boolean) {
      // The charge button comes back under the same finger.
      ignoreDoubleClick()
      if (isThisOne) writes.showNotice(chargedMessage(finishCharge(found, charge.sent)))
      else
        replaceCharge(charge, { ...charge, found: undefined, excludedIds: new Set(charge.excludedIds).add(found.id) })
    },
  }
}
