import { foldText } from '#base/text.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { sumOf } from '../../company/papers.ts'
import { PRODUCTS, type Product } from '../../company/products.ts'
import { money, percent, readFrom, table } from '../books.ts'
import { type Ask, offer, type Script, type Steps, say, tool } from '../script.ts'

const readStock = tool('ver_stock', {}, readFrom('Stock', PRODUCTS))
const scarce = PRODUCTS.filter(({ stock, minimumStock }) => stock < minimumStock)

function* stock(): Steps {
  yield readStock
  yield say(
    `El stock vale **${money(sumOf(PRODUCTS, ({ stock, costCents }) => stock * costCents))}** al costo. Productos por debajo del mínimo: **${scarce.length} de ${PRODUCTS.length}**.`,
    table(
      ['Producto', 'Proveedor', 'Stock', 'Mínimo'],
      scarce.map(({ name, supplier, stock, minimumStock }) => [name, supplier.name, stock, minimumStock]),
      2,
    ),
    scarce.length > 0 && '¿Calculo el pedido de reposición?',
  )
  yield offer('pedido de reposición')
}

function* restocking(): Steps {
  const order = scarce.map((product) => ({ ...product, units: 2 * product.minimumStock - product.stock }))
  yield readStock
  yield say(
    `Para llevar al doble del mínimo lo que falta hay que comprar **${money(sumOf(order, ({ units, costCents }) => units * costCents))}** más IVA.`,
    table(
      ['Producto', 'Proveedor', 'Unidades', 'Costo'],
      order.map(({ name, supplier, units, costCents }) => [name, supplier.name, units, money(units * costCents)]),
      2,
    ),
    'Es solo el cálculo: no creé ninguna orden de compra.',
  )
}

function* prices({ words }: Ask): Steps {
  const asked = Number(/(\d+(?:[.,]\d+)?) ?(%|por ciento)/.exec(words)?.[1]?.replace(',', '.') ?? 0)
  const change = /\bbaj|descuento/.test(words) ? -asked : asked
  yield readStock
  yield say(
    change
      ? `Así queda la lista con un **${formatNumber(asked, 2)}\u00a0% ${change < 0 ? 'menos' : 'más'}**, sin IVA. No cambié ningún precio.`
      : 'Esta es la lista vigente, sin IVA:',
    table(
      ['Producto', 'Precio', ...(change ? ['Nuevo'] : []), 'Margen'],
      PRODUCTS.map(({ name, priceCents, costCents }) => {
        const price = priceCents * (1 + change / 100)
        return [name, money(priceCents), ...(change ? [money(price)] : []), percent(price - costCents, price)]
      }),
    ),
  )
}

/** The first word of its name, as in "lavandina"; "caja" is the till unless it is said to be of cardboard. */
const keywordOf = ({ name }: Product) => /^(caja de carton|\w+)/.exec(foldText(name))?.[0] ?? name

function* oneProduct({ words }: Ask): Steps {
  const named = PRODUCTS.filter((product) => words.includes(keywordOf(product)))
  yield readStock
  yield say(
    ...named.map(
      ({ name, stock, minimumStock, priceCents, costCents, supplier }) =>
        `De **${name}** hay **${stock}** en stock (el mínimo es ${minimumStock}). Se vende a ${money(priceCents)} más IVA y se le compra a ${supplier.name} a ${money(costCents)}.`,
    ),
  )
}

export default [
  {
    sample: true,
    priority: 1,
    when: /stock|inventario|existencias|faltante|mercaderia|estoque/,
    example: '¿Qué productos tienen poco stock?',
    steps: stock,
  },
  {
    sample: true,
    priority: 2,
    when: /\bprecios?\b/,
    example: '¿Cómo quedan los precios de la lista si los subo un 6 %?',
    steps: prices,
  },
  {
    sample: true,
    priority: 3,
    when: new RegExp(`\\b(${PRODUCTS.map(keywordOf).join('|')})\\b`),
    example: '¿Cuánto queda de la caja de cartón?',
    steps: oneProduct,
  },
  {
    sample: true,
    priority: 4,
    when: /reposicion|reponer/,
    example: 'Armá el pedido de reposición.',
    steps: restocking,
  },
] satisfies Script[]
