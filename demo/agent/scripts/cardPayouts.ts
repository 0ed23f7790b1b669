import { capitalize } from '#base/text.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { bankStatusIn } from '../../areas/cardReconciliation/matches.ts'
import {
  type BankStatus,
  deductedCents,
  grossOf,
  payoutCents,
  statedNetOf,
  withoutNet,
} from '../../company/money/readings.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { units } from '../../routes/units.ts'
import { booksOf, count, money, percent, ranked } from '../books.ts'
import { askedPeriod, within } from '../periods.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

const MOST_FINDINGS = 6

const processorOf = ({ terminal }: Settlement) => terminal.processor.name

function payoutsOf(ask: Ask) {
  const { company, known } = booksOf(ask)
  const { label, ...days } = askedPeriod(ask)
  const all = known(company.money.settlements)
  const paid = all.filter(({ payday }) => within(days, payday))
  const plataformas = [...new Set(paid.map(processorOf))]
  const totals = {
    cantidad: paid.length,
    total_bruto: units(grossOf(paid)),
    total_neto: units(statedNetOf(paid)),
    registros_sin_neto: withoutNet(paid),
    parcial: withoutNet(paid) > 0,
    procedencia: { tipo: 'registros', entidad: 'liquidaciones', plataformas, registros: paid.length, ...days },
  }
  return { label, days, all, paid, totals, nothing: say(`No hay liquidaciones de tarjetas ${label}.`) }
}

function* byProcessor(ask: Ask): Steps {
  const { label, days, all, paid, totals, nothing } = payoutsOf(ask)
  const groups = ranked(paid, processorOf, statedNetOf)
  const latest = new Map(all.map((one) => [processorOf(one), one.payday]))
  yield tool('consultar_registros', days, {
    ...totals,
    ...days,
    card: 'cobros_por_plataforma',
    plataformas: groups.map(({ key, members, cents }) => ({
      plataforma: key,
      cantidad: members.length,
      neto: units(cents),
      bruto: units(grossOf(members)),
      parcial: withoutNet(members) > 0,
    })),
    sin_datos_en_ese_periodo: [...latest]
      .filter(([name]) => !groups.some(({ key }) => key === name))
      .map(([plataforma, ultimo_dato]) => ({ plataforma, ultimo_dato })),
  })
  const [first] = groups
  yield first
    ? say(
        `${capitalize(label)} las tarjetas te liquidaron **${money(statedNetOf(paid))}** netos. ${first.key} trajo el ${percent(first.cents, statedNetOf(paid))}.`,
      )
    : nothing
}

function* summary(ask: Ask): Steps {
  const { label, days, paid, totals, nothing } = payoutsOf(ask)
  const deducted = sumOf(paid, deductedCents)
  yield tool('consultar_registros', days, { ...totals, card: 'resumen_registros' })
  yield paid.length
    ? say(
        `${capitalize(label)} te descontaron **${money(deducted)}** entre comisiones e impuestos, el ${percent(deducted, grossOf(paid))} del bruto.`,
      )
    : nothing
}

function findingOf(settlement: Settlement, status: BankStatus) {
  const { terminal, number, payday, grossCents, deductions } = settlement
  const name = `Liquidación ${number} de ${processorOf(settlement)}`
  const rate = (bp: number) => `${formatNumber(bp / 100, 2)}\u00a0%`
  const fee = deductions.find(({ code }) => code === 'arancel')
  const gap = grossCents - deductedCents(settlement) - payoutCents(settlement)
  const finding = (tipo: string, what: string, detalle: string, cents: number, sugerencia: string) => ({
    cents: Math.abs(cents),
    shown: { tipo, titulo: `${name}: ${what}`, detalle, monto: money(Math.abs(cents)), sugerencia },
  })
  if (fee?.rateBp && fee.rateBp > terminal.feeBp) {
    const excess = fee.cents - (grossCents * terminal.feeBp) / 10_000
    return finding(
      'cobro',
      'arancel de más',
      `Cobró ${rate(fee.rateBp)} y lo acordado es ${rate(terminal.feeBp)}.`,
      excess,
      'Pedí el reintegro de la diferencia.',
    )
  }
  if (gap)
    return finding(
      'revisar',
      'no cierra',
      'El bruto menos los descuentos no da el neto.',
      gap,
      'Pedí el detalle de los descuentos.',
    )
  if (status !== 'atrasada') return []
  return finding(
    'revisar',
    'no llegó al banco',
    `Debía acreditarse el ${formatDate(payday)}.`,
    payoutCents(settlement),
    'Pedí el comprobante de la transferencia.',
  )
}

function* audit(ask: Ask): Steps {
  const { label, days, paid, totals } = payoutsOf(ask)
  const statusOf = bankStatusIn(ask)
  const found = paid
    .flatMap((settlement) => findingOf(settlement, statusOf(settlement)))
    .sort((a, b) => b.cents - a.cents)
  const hallazgos = found.slice(0, MOST_FINDINGS).map(({ shown }) => shown)
  yield tool('auditar_cobros', days, { hallazgos, revisadas: paid.length, procedencia: totals.procedencia }, 1600)
  yield say(
    found.length
      ? `${capitalize(label)} hay **${count(found.length, 'liquidación', 'liquidaciones')}** para reclamar o revisar, por **${money(sumOf(found, ({ cents }) => cents))}** en total.`
      : `No encontré nada para reclamar ${label}.`,
    found.length > hallazgos.length && `Te muestro las ${hallazgos.length} de mayor importe.`,
  )
}

const payouts = { sample: true, needs: 'ver_facturacion' } as const

export default [
  {
    ...payouts,
    when: /cuanto (cobramos|cobre|entro|ingreso)\b|cobros por (entidad|plataforma)/,
    example: '¿Cuánto cobramos con tarjetas este mes?',
    steps: byProcessor,
  },
  {
    ...payouts,
    when: /resum\w+ (de )?(las )?liquidaciones|tarjetas.*\b(se quedaron|descontaron)|\b(se quedaron|descontaron)\b.*tarjetas/,
    example: 'Resumí las liquidaciones del mes pasado.',
    steps: summary,
  },
  {
    ...payouts,
    when: /cobraron (bien|de mas)|(audita|revisa)\w* los cobros/,
    example: '¿Me cobraron bien las tarjetas el mes pasado?',
    steps: audit,
  },
] satisfies Script[]
