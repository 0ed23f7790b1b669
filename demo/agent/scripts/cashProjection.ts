import { clamp } from '#base/values.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { type ExpectedFlow, expectedFlows } from '../../company/money/expectedFlows.ts'
import { balanceOf } from '../../company/money/readings.ts'
import { sumOf } from '../../company/sums.ts'
import { units } from '../../routes/units.ts'
import { booksOf, count, inPesos, money, readFrom } from '../books.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

const centsOf = (flows: ExpectedFlow[]) => sumOf(flows, ({ cents }) => cents ?? 0)
const outgoing = ({ cents }: ExpectedFlow) => (cents ?? 0) < 0

function* projection(ask: Ask): Steps {
  const { today } = ask
  const { company, isOurs } = booksOf(ask)
  const days = clamp(Number(/(\d+) dias/.exec(ask.words)?.[1] ?? 30), 1, 365)
  const hasta = addDays(today, days)
  const accounts = company.money.accounts.filter((account) => isOurs(account) && inPesos(account))
  const balances = accounts.flatMap((account) => balanceOf(company, account, today) ?? [])
  const start = balances.length ? sumOf(balances, Number) : null

  const flows = expectedFlows(company, today).filter(({ paper }) => isOurs(paper) && inPesos(paper))
  const dueBy = (day: string) => flows.filter(({ due }) => due && due >= today && due <= day)
  const coming = dueBy(hasta)
  const overdue = flows.filter((flow) => outgoing(flow) && flow.due && flow.due < today)
  const unclear = flows.filter(({ due, cents }) => !due || cents === null).length
  const [net, out] = [centsOf(coming), -centsOf(coming.filter(outgoing))]
  const firstNegative = Array.from({ length: days + 1 }, (_, day) => addDays(today, day)).find(
    (day) => start !== null && start + centsOf(dueBy(day)) < 0,
  )

  yield tool(
    'consultar_caja',
    { hasta },
    {
      ...readFrom('Bancos', coming, { desde: today, hasta }),
      card: 'resumen_caja',
      hasta,
      saldo_inicial: units(start),
      entradas: units(net + out),
      salidas: units(out),
      flujo_neto: units(net),
      saldo_final: start === null ? null : units(start + net),
      primer_saldo_negativo: firstNegative,
      vencido_sin_pagar: { cantidad: overdue.length, importe: units(-centsOf(overdue)) },
      avisos: [
        ...accounts
          .filter(({ openingCents }) => openingCents === null)
          .map(({ bank }) => `${bank} no informó su saldo.`),
        ...(unclear ? [`Sin fecha o sin importe, fuera del cálculo: ${count(unclear, 'comprobante')}.`] : []),
      ],
    },
    1300,
  )
  yield say(
    firstNegative
      ? `Con lo que ya está comprometido, **la caja queda en negativo el ${formatDate(firstNegative)}**.`
      : `En ${count(days, 'día')} la caja ${net < 0 ? 'baja' : 'sube'} **${money(Math.abs(net))}**.`,
    'Conté facturas, órdenes, servicios, cheques y liquidaciones en pesos por su vencimiento. No incluí lo ya vencido, los sueldos ni las ventas que todavía no hiciste.',
  )
}

export default [
  {
    sample: true,
    needs: 'ver_conciliacion',
    when: /(como viene|proyeccion de|proyecta\w*|flujo de) (la )?(caja|fondos)(?! de carton)/,
    example: '¿Cómo viene la caja en los próximos 60 días?',
    steps: projection,
  },
] satisfies Script[]
