import { foldForSearch } from '#base/text.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { sumOf } from '../../company/sums.ts'
import { isBelowMinimum } from '../../company/trade/calculations.ts'
import { BEST_SELLER_NAMES, bestSellersOf } from '../../company/trade/catalogue.ts'
import { createWholesalePriceList, getProductWithStock } from '../productStock.ts'
import {
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  getTradeRecords,
  isInPesos,
  pluralize,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const createStockStep = (context: ScriptContext) =>
  toolCall('ver_stock', {}, resultWithSource('Stock', getTradeRecords(context).products))

function findProductStock(context: ScriptContext) {
  const trade = getTradeRecords(context)
  const stocked = trade.products.filter(({ kind, active }) => kind === 'product' && active)
  return {
    products: stocked.map((product) => getProductWithStock(trade, product)),
    scarce: stocked
      .filter((product) => isBelowMinimum(trade, product))
      .map((product) => getProductWithStock(trade, product)),
  }
}

function* answerStock(context: ScriptContext): Steps {
  const { products, scarce } = findProductStock(context)
  const sumWorth = (some: typeof products) => sumOf(some, ({ stock, costCents }) => stock * costCents)
  const inDollars = sumWorth(products.filter((product) => !isInPesos(product)))
  const uncosted = products.filter(({ costCents }) => !costCents)
  yield createStockStep(context)
  yield say(
    `El stock vale **${formatMoney(sumWorth(products.filter(isInPesos)))}** al costo${inDollars ? `, más ${formatMoney(inDollars, 'USD')} de lo que se compra en dólares` : ''}. Productos por debajo del mínimo: **${scarce.length} de ${products.length}**.`,
    uncosted.length > 0 && `No incluí ${pluralize(uncosted.length, 'producto')} sin costo cargado.`,
    formatMarkdownTable(
      ['Producto', 'Proveedor', 'Stock', 'Mínimo'],
      scarce.map(({ name, supplierName, stock, minimum }) => [name, supplierName, stock, minimum]),
      2,
    ),
    scarce.length > 0 && '¿Calculo el pedido de reposición?',
  )
  yield offer('pedido de reposición')
}

function* answerRestocking(context: ScriptContext): Steps {
  const order = findProductStock(context).scarce.map((product) => ({
    ...product,
    units: 2 * product.minimum - product.stock,
  }))
  yield createStockStep(context)
  yield say(
    `Para tener el doble del mínimo de los productos que faltan, hay que comprar **${formatMoney(sumOf(order.filter(isInPesos), ({ units, costCents }) => units * costCents))}** más IVA.`,
    formatMarkdownTable(
      ['Producto', 'Proveedor', 'Unidades', 'Costo'],
      order.map(({ name, supplierName, units, costCents, currency }) => [
        name,
        supplierName,
        units,
        formatMoney(units * costCents, currency),
      ]),
      2,
    ),
    'Es solo el cálculo: no creé ninguna orden de compra.',
  )
}

function* answerPrices(context: ScriptContext): Steps {
  const { words } = context
  const percent = Number(/(\d+(?:[.,]\d+)?) ?(%|por ciento)/.exec(words)?.[1]?.replace(',', '.') ?? 0)
  const change = /\bbaj|descuento/.test(words) ? -percent : percent
  yield createStockStep(context)
  yield say(
    change
      ? `Así queda la lista con un **${formatNumber(percent, 2)}\u00a0% ${change < 0 ? 'menos' : 'más'}**, sin IVA. No cambié ningún precio.`
      : 'Esta es la lista mayorista vigente, sin IVA:',
    formatMarkdownTable(
      ['Producto', 'Precio', ...(change ? ['Nuevo'] : []), 'Margen'],
      createWholesalePriceList(getTradeRecords(context)).map(({ name, priceCents, costCents }) => {
        const price = priceCents * (1 + change / 100)
        return [
          name,
          formatMoney(priceCents),
          ...(change ? [formatMoney(price)] : []),
          formatPercent(price - costCents, price),
        ]
      }),
    ),
  )
}

/**
 * Returns the first word of a product's name, by which users ask for it. "Caja" alone means the till, so boxes need
 * "caja de carton".
 */
const getProductKeyword = (name: string) => /^(caja de carton|\w+)/.exec(foldForSearch(name))?.[0] ?? name

function* answerProduct(context: ScriptContext): Steps {
  const trade = getTradeRecords(context)
  const named = bestSellersOf(trade)
    .filter(({ name }) => context.words.includes(getProductKeyword(name)))
    .map((product) => getProductWithStock(trade, product))
  yield createStockStep(context)
  yield say(
    ...named.map(
      ({ name, stock, minimum, priceCents, costCents, supplierName }) =>
        `De **${name}** hay **${stock}** en stock${minimum ? ` (el mínimo es ${minimum})` : ''}. Se vende a ${formatMoney(priceCents)} más IVA y se le compra a ${supplierName} a ${formatMoney(costCents)}.`,
    ),
  )
}

const selling = { reads: 'products', needs: 'ver_facturacion' } as const

export default [
  {
    ...selling,
    priority: 1,
    when: /stock|inventario|existencias|faltante|mercaderia|estoque/,
    example: '¿Qué productos tienen poco stock?',
    steps: answerStock,
  },
  {
    ...selling,
    priority: 2,
    when: /\bprecios?\b/,
    example: '¿Cómo quedan los precios de la lista si los subo un 6 %?',
    steps: answerPrices,
  },
  {
    ...selling,
    priority: 3,
    when: new RegExp(`\\b(${BEST_SELLER_NAMES.map(getProductKeyword).join('|')})s?\\b`),
    example: '¿Cuánto queda de la caja de cartón?',
    steps: answerProduct,
  },
  {
    ...selling,
    priority: 4,
    when: /reposicion|reponer/,
    example: 'Armá el pedido de reposición.',
    steps: answerRestocking,
  },
] satisfies Script[]
