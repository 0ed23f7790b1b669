import { addDays } from '#locale/calendar.ts'
import type { Company } from '../../company/company.ts'
import { createRandomGenerator } from '../../company/random.ts'
import { sumOf } from '../../company/sums.ts'
import { nextId } from '../../company/trade/newRecords.ts'
import { statePerOwner } from '../../demo.ts'
import { goodsOf } from '../stock/views.ts'
import { makeSale, type Shift, salesOf, shiftRow } from './till.ts'

const CASHIER = 'Camila Roldán'
const BANKNOTE = 100_000
const METHODS = ['efectivo', 'debito', 'efectivo', 'mercadopago', 'credito'] as const

/** The shifts, oldest first: three closed ones, one of them with missing cash, and the one of this morning. */
export const shiftsOf = statePerOwner(({ organization, trade, seededOn }: Company) => {
  const shifts: Shift[] = []
  const warehouse = trade.warehouses.find(({ main }) => main)
  const goods = goodsOf(trade).filter(({ currency, priceCents }) => currency === 'ARS' && priceCents)
  if (!organization.sample || !warehouse || !goods.length) return shifts
  const random = createRandomGenerator(`${organization.id} counter`)

  for (const ago of [3, 2, 1, 0]) {
    const fecha = addDays(seededOn, -ago)
    const id = nextId(`turno-${organization.id}`, shifts)
    const shift: Shift = {
      id,
      cajaNombre: 'Caja 1',
      warehouse,
      abiertoAt: `${fecha}T11:30:00Z`,
      abiertoPor: CASHIER,
      saldoInicialCentavos: 50 * BANKNOTE,
      sales: [],
      movements: [],
    }
    shifts.push(shift)
    for (let index = 0; index < (ago ? 12 + ago : 7); index += 1) {
      const products = new Set(Array.from({ length: random.between(1, 3) }, () => random.pick(goods)))
      const lines = [...products].map((product) => ({
        product,
        quantity: random.between(1, 3),
        unitCents: product.priceCents ?? 0,
      }))
      const total = sumOf(lines, ({ quantity, unitCents }) => quantity * unitCents)
      const medio = METHODS[index % METHODS.length] ?? 'efectivo'
      const montoCentavos = medio === 'efectivo' ? Math.ceil(total / BANKNOTE) * BANKNOTE : total
      const payments = [{ medio, montoCentavos, referencia: '' }]
      shift.sales.push(makeSale({ numero: salesOf(shifts).length + 1, fecha, actor: CASHIER, lines, payments }))
    }
    shift.movements.push({
      id: `${id}-1`,
      tipo: 'retiro',
      montoCentavos: 12 * BANKNOTE,
      motivo: 'Pago de un flete',
      actor: CASHIER,
    })
    if (!ago) continue
    const missing = ago === 2 ? 150_000 : 0
    shift.closing = {
      cerradoAt: `${fecha}T22:00:00Z`,
      cerradoPor: CASHIER,
      efectivoContadoCentavos: shiftRow(shift).efectivoEsperadoCentavos - missing,
      notasCierre: missing ? 'Un vuelto mal dado a la tarde.' : '',
    }
  }
  return shifts
})
