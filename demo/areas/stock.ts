import { foldForSearch } from '#base/text.ts'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import { moveStock } from '../company/trade/actions/stock.ts'
import { isBelowMinimum, stockOf } from '../company/trade/calculations.ts'
import { nextId } from '../company/trade/newRecords.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { addProduct, changeAmountsByPercent, importProducts } from './stock/catalogue.ts'
import {
  companyOfRequest,
  findProduct,
  findWarehouse,
  findWarehouseOrMain,
  parseWriteRequest,
} from './stock/requests.ts'
import { goodsOf, movementRow, productRow, stockSummary, warehouseRow } from './stock/views.ts'

const BOOKED_BY_HAND = ['entrada', 'salida', 'ajuste'] as const
const parseNonzeroQuantity = (sent: unknown) =>
  asNumber(sent) || rejectRequest(400, 'La cantidad tiene que ser un número distinto de cero.')

export default function addStockRoutes(demo: Demo) {
  const { api } = demo

  api.get('/inventory/resumen', (c) => c.json(stockSummary(companyOfRequest(demo, c).trade)))

  api.get('/inventory/depositos', (c) => {
    const { warehouses } = companyOfRequest(demo, c).trade
    return c.json({ depositos: warehouses.filter(({ active }) => active || !c.req.query('activos')).map(warehouseRow) })
  })

  api.post('/inventory/depositos', async (c) => {
    const {
      trade: { warehouses },
      body,
    } = await parseWriteRequest(demo, c)
    const [code = '', name = '', address = ''] = [body.codigo, body.nombre, body.direccion].map((sent) =>
      asText(sent).trim(),
    )
    if (!code || !name) rejectRequest(400, 'El código y el nombre son obligatorios.')
    if (warehouses.some((known) => foldForSearch(known.code) === foldForSearch(code)))
      rejectRequest(409, `Ya hay un depósito con el código ${code}.`)
    const warehouse = { id: nextId('dep', warehouses), code, name, address, main: !warehouses.length, active: true }
    warehouses.push(warehouse)
    return c.json({ deposito: warehouseRow(warehouse) })
  })

  api.get('/inventory/productos', (c) => {
    const { trade } = companyOfRequest(demo, c)
    const { q = '', bajo_minimo } = c.req.query()
    const wanted = foldForSearch(q.trim())
    const found = goodsOf(trade)
      .filter(({ sku, barcode, name }) => !wanted || foldForSearch(`${sku}\n${barcode}\n${name}`).includes(wanted))
      .filter((product) => !bajo_minimo || isBelowMinimum(trade, product))
    return c.json({ productos: found.map((product) => productRow(trade, product)) })
  })

  api.post('/inventory/productos', async (c) => {
    const { trade, body } = await parseWriteRequest(demo, c)
    return c.json({ producto: productRow(trade, addProduct(trade, body)) })
  })

  api.post('/inventory/productos/precios-masivos', async (c) => {
    const { trade, body } = await parseWriteRequest(demo, c)
    return c.json({ actualizados: changeAmountsByPercent(trade, body) })
  })

  api.post('/inventory/productos/importar', async (c) => {
    const { company, body, actor } = await parseWriteRequest(demo, c)
    return c.json(importProducts(company, asList(body.filas).map(asRecord), actor))
  })

  api.get('/inventory/movimientos', (c) => {
    const latest = companyOfRequest(demo, c).trade.stockMoves.slice(-(Number(c.req.query('limite')) || 100))
    return c.json({ movimientos: latest.reverse().map(movementRow) })
  })

  api.post('/inventory/movimientos', async (c) => {
    const { company, trade, body, actor } = await parseWriteRequest(demo, c)
    const kind =
      BOOKED_BY_HAND.find((known) => known === body.tipo) ?? rejectRequest(400, 'Elegí el tipo de movimiento.')
    const [product, typed] = [findProduct(trade, body.productId), parseNonzeroQuantity(body.cantidad)]
    // An exit reduces the stock, whichever sign the user typed.
    const quantity = kind === 'salida' ? -Math.abs(typed) : typed
    const texts = { reference: asText(body.referencia), notes: asText(body.notas), actor }
    moveStock(company, [{ product, warehouse: findWarehouseOrMain(trade, body.warehouseId), kind, quantity, ...texts }])
    return c.json({ stockActual: stockOf(trade, product) })
  })

  api.post('/inventory/transferencias', async (c) => {
    const { company, trade, body, actor } = await parseWriteRequest(demo, c)
    const [from, to] = [findWarehouse(trade, body.desdeDepositoId), findWarehouse(trade, body.haciaDepositoId)]
    if (from === to) rejectRequest(400, 'El depósito de destino tiene que ser distinto del de origen.')
    const quantity = parseNonzeroQuantity(body.cantidad)
    const both = { product: findProduct(trade, body.productId), reference: asText(body.referencia), actor }
    const moves = moveStock(company, [
      { ...both, warehouse: from, kind: 'transferencia_salida', quantity: -quantity },
      { ...both, warehouse: to, kind: 'transferencia_entrada', quantity },
    ])
    return c.json({ movimientos: moves.map(movementRow) })
  })
}
