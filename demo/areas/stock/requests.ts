import type { Permission } from '#core/api/sessionRecords.ts'
import { companyOf } from '../../company/company.ts'
import { ensureMainWarehouse } from '../../company/trade/actions/stock.ts'
import type { Trade } from '../../company/trade/trade.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { findById, parseBody, requireInteger } from '../../routes/requestValues.ts'
import { requirePermission } from '../../routes/requirePermission.ts'

export const companyOfRequest = (demo: Demo, c: DemoContext, permission: Permission = 'ver_facturacion') =>
  companyOf(requirePermission(c.var.session, permission).organization, demo)

export async function parseWriteRequest(demo: Demo, c: DemoContext) {
  const company = companyOfRequest(demo, c, 'editar_datos')
  return {
    company,
    trade: company.trade,
    actor: c.var.session.user.name,
    body: await parseBody(c),
  }
}

export const findProduct = ({ products }: Trade, id: unknown) => findById(products, id, 'ese producto')

export const findWarehouse = ({ warehouses }: Trade, id: unknown) => findById(warehouses, id, 'ese depósito')

export const findWarehouseOrMain = (trade: Trade, id: unknown) =>
  id ? findWarehouse(trade, id) : ensureMainWarehouse(trade)

export const parseCents = (sent: unknown) =>
  requireInteger(sent, 0, Infinity, 'El importe tiene que ser un número, y no puede ser negativo.')

export const parseQuantity = (sent: unknown) =>
  typeof sent === 'number' && sent > 0
    ? sent
    : rejectRequest(400, 'La cantidad tiene que ser un número mayor que cero.')
