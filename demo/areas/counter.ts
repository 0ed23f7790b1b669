import { asText } from '#base/values.ts'
import type { CashMovement } from '#workspaces/counter/records.ts'
import type { Company } from '../company/company.ts'
import { nextId } from '../company/trade/newRecords.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { findById } from '../routes/requestValues.ts'
import { issueInvoiceForSale, registerSale, voidSale } from './counter/sales.ts'
import { shiftsOf } from './counter/seed.ts'
import { type Shift, salesOf, shiftRow } from './counter/till.ts'
import { invoicingContext } from './invoicing/invoicingContext.ts'
import { companyOfRequest, findWarehouseOrMain, parseCents, parseWriteRequest } from './stock/requests.ts'

export default function addSalesCounterRoutes(demo: Demo) {
  const { api } = demo

  const findShift = (company: Company, id: unknown) => findById(shiftsOf(company, demo), id, 'ese turno')

  function findOpenShift(company: Company, id: unknown) {
    const shift = findShift(company, id)
    return shift.closing ? rejectRequest(409, 'Ese turno ya está cerrado. Abrí uno nuevo para seguir.') : shift
  }

  function findSale(company: Company, id: string) {
    const all = shiftsOf(company, demo).flatMap((shift) => shift.sales.map((sale) => ({ shift, sale })))
    return all.find(({ sale }) => sale.id === id) ?? rejectRequest(404, 'No encontramos esa venta.')
  }

  api.get('/pos/turnos', (c) => {
    const shifts = shiftsOf(companyOfRequest(demo, c), demo).filter(
      ({ closing }) => !closing || !c.req.query('abiertos'),
    )
    return c.json({ turnos: shifts.map(shiftRow).reverse() })
  })

  api.post('/pos/turnos', async (c) => {
    const { company, trade, body, actor } = await parseWriteRequest(demo, c)
    const shifts = shiftsOf(company, demo)
    const cajaNombre = asText(body.cajaNombre).trim() || 'Caja 1'
    if (shifts.some((shift) => !shift.closing && shift.cajaNombre === cajaNombre))
      rejectRequest(409, `${cajaNombre} ya tiene un turno abierto.`)
    const shift: Shift = {
      id: nextId(`turno-${company.organization.id}`, shifts),
      cajaNombre,
      saldoInicialCentavos: parseCents(body.saldoInicialCentavos),
      warehouse: findWarehouseOrMain(trade, body.warehouseId),
      abiertoAt: demo.timestamp(),
      abiertoPor: actor,
      sales: [],
      movements: [],
    }
    shifts.push(shift)
    return c.json({ turno: shiftRow(shift) })
  })

  api.post('/pos/turnos/:id/cerrar', async (c) => {
    const { company, body, actor } = await parseWriteRequest(demo, c)
    const shift = findOpenShift(company, c.req.param('id'))
    shift.closing = {
      cerradoAt: demo.timestamp(),
      cerradoPor: actor,
      efectivoContadoCentavos: parseCents(body.efectivoContadoCentavos),
      notasCierre: asText(body.notasCierre),
    }
    return c.json({ turno: shiftRow(shift) })
  })

  api.get('/pos/turnos/:id/movimientos', (c) =>
    c.json({ movimientos: findShift(companyOfRequest(demo, c), c.req.param('id')).movements.toReversed() }),
  )

  api.post('/pos/turnos/:id/movimientos', async (c) => {
    const { company, body, actor } = await parseWriteRequest(demo, c)
    const shift = findOpenShift(company, c.req.param('id'))
    const tipo =
      body.tipo === 'retiro' || body.tipo === 'ingreso' ? body.tipo : rejectRequest(400, 'Elegí retiro o ingreso.')
    const montoCentavos =
      parseCents(body.montoCentavos) || rejectRequest(400, 'El importe tiene que ser mayor que cero.')
    if (tipo === 'retiro' && montoCentavos > shiftRow(shift).efectivoEsperadoCentavos)
      rejectRequest(409, 'No hay tanto efectivo en caja. Retirá un importe menor.')
    const movimiento: CashMovement = {
      id: nextId(shift.id, shift.movements),
      tipo,
      montoCentavos,
      motivo: asText(body.motivo),
      actor,
    }
    shift.movements.push(movimiento)
    return c.json({ movimiento })
  })

  api.get('/pos/ventas', (c) => {
    const [company, id] = [companyOfRequest(demo, c), c.req.query('turno')]
    return c.json({ ventas: salesOf(id ? [findShift(company, id)] : shiftsOf(company, demo)).reverse() })
  })

  api.post('/pos/ventas', async (c) => {
    const { company, body, actor } = await parseWriteRequest(demo, c)
    return c.json({
      venta: registerSale(company, shiftsOf(company, demo), findOpenShift(company, body.shiftId), body, actor),
    })
  })

  api.post('/pos/ventas/:id/anular', async (c) => {
    const { company, body, actor } = await parseWriteRequest(demo, c)
    const { shift, sale } = findSale(company, c.req.param('id'))
    return c.json({ venta: voidSale(company, shift, sale, asText(body.motivo), actor) })
  })

  api.post('/pos/ventas/:id/facturar', async (c) => {
    const { company } = await parseWriteRequest(demo, c)
    const { sale } = findSale(company, c.req.param('id'))
    const { id, state } = issueInvoiceForSale(company, sale, invoicingContext(demo, c).issuers()[0])
    return c.json({ venta: sale, factura: { id, state } })
  })
}
