import { capitalize } from '#base/text.ts'
import { addDays, addMonths, daysBetween, monthOf, monthRange } from '#locale/calendar.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { CARD_PROCESSORS } from '../../company/banks.ts'
import { type Line, sumOf } from '../../company/papers.ts'
import { askedSales } from '../askedSales.ts'
import { booksOf, count, dollarsApart, inPesos, money, percent, ranked, readFrom, table, totalOf } from '../books.ts'
import { monthName, within } from '../periods.ts'
import { type Ask, type Script, type Steps, say, think, tool } from '../script.ts'

const netOf = (items: Array<{ netCents: number }>) => sumOf(items, ({ netCents }) => netCents)

function salesOf(ask: Ask) {
  const asked = askedSales(ask)
  const nothing = say(`No hay ventas en pesos ${asked.period.label}.`, dollarsApart(asked.invoices))
  return { ...asked, sales: booksOf(ask).sales, nothing }
}

function* salesSummary(ask: Ask): Steps {
  const { period, sales, invoices, pesos, lookUp, nothing } = salesOf(ask)
  yield lookUp
  if (!pesos.length) return yield nothing
  const total = totalOf(pesos)
  const days = daysBetween(period.desde, period.hasta) + 1
  const earlier = { desde: addDays(period.desde, -days), hasta: addDays(period.desde, -1) }
  const comparable = days > 1 && days <= 31 && earlier.desde >= (sales[0]?.date ?? '')
  const before = comparable ? totalOf(sales.filter((sale) => inPesos(sale) && within(earlier, sale.date))) : 0
  const [heading, groups] = /cliente/.test(ask.words)
    ? ['Cliente', ranked(pesos, ({ customer }) => customer.name, totalOf).slice(0, 8)]
    : ['Sucursal', ranked(pesos, ({ store }) => store, totalOf)]
  yield say(
    `${capitalize(period.label)} facturaste **${money(total)}** con IVA, en ${count(pesos.length, 'factura')}.`,
    before > 0 &&
      `Es un ${percent(Math.abs(total - before), before)} ${total >= before ? 'más' : 'menos'} que en los ${days} días anteriores (${money(before)}).`,
    groups.length > 1 &&
      table(
        [heading, 'Facturas', 'Importe', 'Parte'],
        groups.map(({ key, members, cents }) => [key, members.length, money(cents), percent(cents, total)]),
      ),
    dollarsApart(invoices),
  )
}

function* bestProducts(ask: Ask): Steps {
  const { period, pesos, lookUp, nothing } = salesOf(ask)
  yield lookUp
  if (!pesos.length) return yield nothing
  const products = ranked(
    pesos.flatMap(({ lines }) => lines),
    ({ product }) => product.name,
    netOf,
  )
  yield say(
    `Lo que más vendiste ${period.label}, en pesos y sin IVA:`,
    table(
      ['Producto', 'Unidades', 'Importe'],
      products
        .slice(0, 8)
        .map(({ key, members, cents }) => [
          key,
          formatNumber(sumOf(members, ({ quantity }) => quantity)),
          money(cents),
        ]),
    ),
  )
}

function* profitability(ask: Ask): Steps {
  const { period, pesos, lookUp, nothing } = salesOf(ask)
  yield think('El margen es lo facturado sin IVA menos el costo de lo vendido. Lo calculo por línea de producto.')
  yield lookUp
  if (!pesos.length) return yield nothing
  const sold = pesos.flatMap(({ lines }) => lines)
  const marginOf = (lines: Line[]) =>
    netOf(lines) - sumOf(lines, ({ quantity, product }) => quantity * product.costCents)
  yield tool('ver_stock', {}, readFrom('Stock', [...new Set(sold.map(({ product }) => product))]))
  yield say(
    `${capitalize(period.label)} las ventas en pesos dejaron un margen bruto de **${money(marginOf(sold))}**, el ${percent(marginOf(sold), netOf(sold))} de lo facturado sin IVA.`,
    table(
      ['Línea', 'Ventas', 'Margen', 'Sobre ventas'],
      ranked(sold, ({ product }) => product.line, marginOf).map(({ key, members, cents }) => [
        key,
        money(netOf(members)),
        money(cents),
        percent(cents, netOf(members)),
      ]),
    ),
    'Es antes de sueldos, fletes e impuestos.',
  )
}

function* cardFees(ask: Ask): Steps {
  const { period, pesos, lookUp, nothing } = salesOf(ask)
  yield lookUp
  if (!pesos.length) return yield nothing
  const processors = CARD_PROCESSORS.toSorted((a, b) => a.feeBp - b.feeBp)
  const fees = processors.map(({ feeBp }) => feeBp / 10_000)
  yield say(
    `Los aranceles son: ${processors.map(({ name, feeBp }) => `${name} ${formatNumber(feeBp / 100, 2)}\u00a0%`).join(', ')}.`,
    `Las facturas no dicen con qué se cobró cada una, así que es una **estimación**: lo que costaría cobrar con tarjeta todo lo vendido ${period.label}.`,
    table(
      ['Sucursal', 'Ventas', 'Con el arancel más bajo', 'Con el más alto'],
      ranked(pesos, ({ store }) => store, totalOf).map(({ key, cents }) => [
        key,
        money(cents),
        money(cents * Math.min(...fees)),
        money(cents * Math.max(...fees)),
      ]),
    ),
  )
}

function* budget(ask: Ask): Steps {
  const { sales, purchases } = booksOf(ask)
  const months = [1, 2, 3, 4, 5, 6].map((ahead) => {
    const month = addMonths(monthOf(ask.today), ahead)
    const yearBefore = ({ date }: { date: string }) => within(monthRange(addMonths(month, -12)), date)
    return { month, sold: netOf(sales.filter(inPesos).filter(yearBefore)), bought: netOf(purchases.filter(yearBefore)) }
  })
  yield think('Tomo como base los mismos meses del año anterior, que ya traen la estacionalidad.')
  yield tool('consultar_facturacion', {}, readFrom('Facturación', sales), 1300)
  yield tool('ver_compras', {}, readFrom('Compras', purchases))
  yield say(
    `Si los próximos seis meses repiten los del año anterior, quedan **${money(sumOf(months, ({ sold, bought }) => sold - bought))}** entre ventas y compras, en pesos y sin IVA.`,
    table(
      ['Mes', 'Ventas', 'Compras', 'Diferencia'],
      months.map(({ month, sold, bought }) => [
        capitalize(monthName(month)),
        money(sold),
        money(bought),
        money(sold - bought),
      ]),
    ),
    'Es una base para discutir: no incluye inflación, sueldos ni impuestos.',
  )
}

const invoicing = { sample: true, needs: 'ver_facturacion' } as const
const accounting = { sample: true, needs: 'ver_contabilidad' } as const

export default [
  {
    ...invoicing,
    priority: 1,
    when: /\b(venta|vend[iea]|factur(amos|aste|e\b|ado|acion)|(mejores|principales) clientes|sales)/,
    example: '¿Cuánto vendimos el mes pasado?',
    steps: salesSummary,
  },
  {
    ...invoicing,
    priority: 2,
    when: /mas vendid|producto.*(vend|venta)|(vend|venta).*producto|\bque (se )?vende(mos|n)? mas/,
    example: '¿Cuáles son los productos más vendidos?',
    steps: bestProducts,
  },
  {
    ...invoicing,
    priority: 3,
    when: /comision|arancel/,
    example: '¿Cuánto pesan las comisiones de tarjetas en cada sucursal?',
    steps: cardFees,
  },
  {
    ...accounting,
    priority: 3,
    when: /rentab|marge|gananci|ganamos/,
    example: '¿Qué rentabilidad dejó cada línea?',
    steps: profitability,
  },
  {
    ...accounting,
    priority: 4,
    when: /presupuesto.*(mes|ano)|proyec(cion|ta)/,
    example: 'Armame una base de presupuesto para los próximos seis meses.',
    steps: budget,
  },
] satisfies Script[]
