import { useRef } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import type { Store } from '#base/store.ts'
import { isOutcomeUnknown } from '#core/api/errors.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { centsToMoney } from '../../shared/figures.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { posApi } from '../posApi.ts'
import { type CashShift, isShiftOpen, type PosSale } from '../records.ts'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { type Charge, findMatchingSale, type Ticket, ticketForNextCustomer, toNewSale } from './ticket.ts'

const chargedMessage = ({ numero, totalCentavos, moneda }: PosSale) =>
  `Venta #${numero} cobrada por ${centsToMoney(totalCentavos, moneda)}. Stock descontado.`

const confirmChargeAgain = () =>
  confirmDialog({
    title: 'Quizás este ticket ya se cobró',
    message:
      'No sabemos si el cobro anterior de este ticket quedó registrado: por ahora no aparece. Fijate en «Ventas del turno» antes de cobrar de nuevo, para no registrarlo dos veces.',
    confirm: 'Cobrar de nuevo',
  })

/**
 * Charges the ticket. After a lost response, and again before a retry, it looks for a recorded sale with the same data
 * and asks the cashier whether it belongs to this ticket. If the program decided this itself, it could mistake a
 * colleague's sale for this one, and this customer's sale would never be recorded.
 */
export function useCharge(
  ticket: Store<Ticket>,
  writes: Writes,
  { setLastSale, writes: saleWrites }: SaleActions,
  sales: PosSale[] | undefined,
) {
  // The ids of the sales charged here. The list may not contain the latest ones yet, because it is refetched in the
  // background.
  const chargedIds = useRef(new Set<string>())

  function finishCharge(sale: PosSale, sent: Ticket) {
    chargedIds.current.add(sale.id)
    ticket.update((current) => ticketForNextCustomer(current, sent))
    setLastSale(sale)
    return sale
  }

  const replaceCharge = (charge: Charge, replacement?: Charge) =>
    ticket.update((current) => (current.charge === charge ? { ...current, charge: replacement } : current))

  async function lookForSale(charge: Charge) {
    const found = findMatchingSale(await posApi.ventas(charge.sale.shiftId), charge)
    replaceCharge(charge, { ...charge, found })
    return found
  }

  async function sendCharge(shift: CashShift) {
    if (!isShiftOpen(shift)) throw new Error('Abrí un turno de caja antes de cobrar.')
    const { charge: earlier, ...sent } = ticket.get()
    if (earlier && ((await lookForSale(earlier)) || !(await confirmChargeAgain()))) return
    const charge: Charge = {
      sent,
      sale: toNewSale(sent, shift.id),
      excludedIds: new Set([
        ...(sales ?? []).map(({ id }) => id),
        ...chargedIds.current,
        ...(earlier?.excludedIds ?? []),
      ]),
    }
    ticket.update((current) => ({ ...current, charge }))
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
        () => sendCharge(shift),
        (sale) => (sale ? chargedMessage(sale) : ''),
        undefined,
        // Do not let the next customer wait until the lists are refetched.
        { safeToRepeat: true, refreshInBackground: true },
      )
    },
    /** Handles the cashier's answer about the matching sale. */
    handleAnswer(charge: Charge, found: PosSale, isThisOne: boolean) {
      // The charge button reappears in the same place, where the second click of a double click would hit it.
      ignoreDoubleClick()
      if (isThisOne) writes.showNotice(chargedMessage(finishCharge(found, charge.sent)))
      else
        replaceCharge(charge, { ...charge, found: undefined, excludedIds: new Set(charge.excludedIds).add(found.id) })
    },
  }
}
