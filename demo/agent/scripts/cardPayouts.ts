import { capitalize, foldForSearch } from '#base/text.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { createBankStatusLookup } from '../../areas/cardReconciliation/matches.ts'
import {
  type BankStatus,
  countWithoutNetAmount,
  payoutCents,
  sumDeductedCents,
  sumGrossCents,
  sumNetCents,
} from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { PROCESSORS } from '../../company/money/terminals.ts'
import { sumOf } from '../../company/sums.ts'
import { centsToUnits } from '../../routes/units.ts'
import { isDayWithin, periodInMessage } from '../periods.ts'
import {
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  pluralize,
  recordsForQuestion,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const MAX_FINDINGS = 6

const getCardProcessorName = ({ terminal }: Settlement) => terminal.processor.name

function findRequestedPayouts(context: ScriptContext) {
  const { company, filterVisible } = recordsForQuestion(context)
  const { label, ...days } = periodInMessage(context)
  const all = filterVisible(company.money.settlements)
  const paid = all.filter(({ payday }) => isDayWithin(days, payday))
  const plataformas = [...new Set(paid.map(getCardProcessorName))]
  const totals = {
    cantidad: paid.length,
    total_bruto: centsToUnits(sumGrossCents(paid)),
    total_neto: centsToUnits(sumNetCents(paid)),
    registros_sin_neto: countWithoutNetAmount(paid),
    parcial: countWithoutNetAmount(paid) > 0,
    procedencia: { tipo: 'registros', entidad: 'liquidaciones', plataformas, registros: paid.length, ...days },
  }
  return { label, days, all, paid, totals, nothing: say(`No hay liquidaciones de tarjetas ${label}.`) }
}

function* answerPayoutsByProcessor(context: ScriptContext): Steps {
  const { label, days, all, paid, totals, nothing } = findRequestedPayouts(context)
  const groups = groupAndSortBySum(paid, getCardProcessorName, sumNetCents)
  const latest = new Map(all.map((settlement) => [getCardProcessorName(settlement), settlement.payday]))
  yield toolCall('consultar_registros', days, {
    ...totals,
    ...days,
    card: 'cobros_por_plataforma',
    plataformas: groups.map(({ key, members, cents }) => ({
      plataforma: key,
      cantidad: members.length,
      neto: centsToUnits(cents),
      bruto: centsToUnits(sumGrossCents(members)),
      parcial: countWithoutNetAmount(members) > 0,
    })),
    sin_datos_en_ese_periodo: [...latest]
      .filter(([name]) => !groups.some(({ key }) => key === name))
      .map(([plataforma, ultimo_dato]) => ({ plataforma, ultimo_dato })),
  })
  const [first] = groups
  yield first
    ? say(
        `${capitalize(label)} las tarjetas te liquidaron **${formatMoney(sumNetCents(paid))}**, después de los descuentos. El ${formatPercent(first.cents, sumNetCents(paid))} vino de ${first.key}.`,
      )
    : nothing
}

function* answerPayoutSummary(context: ScriptContext): Steps {
  const { label, days, paid, totals, nothing } = findRequestedPayouts(context)
  const deducted = sumOf(paid, sumDeductedCents)
  yield toolCall('consultar_registros', days, { ...totals, card: 'resumen_registros' })
  yield paid.length
    ? say(
        `${capitalize(label)} te descontaron **${formatMoney(deducted)}** entre comisiones e impuestos, el ${formatPercent(deducted, sumGrossCents(paid))} de lo vendido.`,
      )
    : nothing
}

function findPayoutProblem(settlement: Settlement, status: BankStatus) {
  const { terminal, number, payday, grossCents, deductions } = settlement
  const name = `Liquidación ${number} de ${getCardProcessorName(settlement)}`
  const rate = (bp: number) => `${formatNumber(bp / 100, 2)}\u00a0%`
  const fee = deductions.find(({ code }) => code === 'arancel')
  const gap = grossCents - sumDeductedCents(settlement) - payoutCents(settlement)
  const createFinding = (tipo: string, what: string, detalle: string, cents: number, sugerencia: string) => ({
    cents: Math.abs(cents),
    shown: { tipo, titulo: `${name}: ${what}`, detalle, monto: formatMoney(Math.abs(cents)), sugerencia },
  })
  if (fee?.rateBp && fee.rateBp > terminal.feeBp) {
    const excess = fee.cents - (grossCents * terminal.feeBp) / 10_000
    return createFinding(
      'cobro',
      'cobró comisión de más',
      `Cobró ${rate(fee.rateBp)} y lo acordado es ${rate(terminal.feeBp)}.`,
      excess,
      'Pedí el reintegro de la diferencia.',
    )
  }
  if (gap)
    return createFinding(
      'revisar',
      'los números no cierran',
      'Lo vendido menos los descuentos no da el importe que informa como pago.',
      gap,
      'Pedí el detalle de los descuentos.',
    )
  if (status !== 'atrasada') return []
  return createFinding(
    'revisar',
    'no llegó al banco',
    `Debía acreditarse el ${formatDate(payday)}.`,
    payoutCents(settlement),
    'Pedí el comprobante de la transferencia.',
  )
}

function* answerPayoutAudit(context: ScriptContext): Steps {
  const { label, days, paid, totals } = findRequestedPayouts(context)
  const statusOf = createBankStatusLookup(context)
  const findings = paid
    .flatMap((settlement) => findPayoutProblem(settlement, statusOf(settlement)))
    .sort((a, b) => b.cents - a.cents)
  const hallazgos = findings.slice(0, MAX_FINDINGS).map(({ shown }) => shown)
  yield toolCall('auditar_cobros', days, { hallazgos, revisadas: paid.length, procedencia: totals.procedencia }, 1600)
  yield say(
    findings.length
      ? `${capitalize(label)} hay **${pluralize(findings.length, 'liquidación', 'liquidaciones')}** para reclamar o revisar, por **${formatMoney(sumOf(findings, ({ cents }) => cents))}** en total.`
      : `No encontré nada para reclamar ${label}.`,
    findings.length > hallazgos.length && `Te muestro las ${hallazgos.length} de mayor importe.`,
  )
}

const MAX_PAYDAYS = 8

/** Lists the coming payouts by day and processor. */
function* answerComingPayouts(context: ScriptContext): Steps {
  const { company, isVisible } = recordsForQuestion(context)
  const due = company.money.settlements.filter(
    (settlement) => isVisible(settlement) && settlement.presented <= context.today && settlement.payday > context.today,
  )
  const named = due.filter((settlement) => context.words.includes(foldForSearch(getCardProcessorName(settlement))))
  const chosen = named.length ? named : due
  const days = [
    ...Map.groupBy(chosen, (settlement) => `${settlement.payday} ${getCardProcessorName(settlement)}`),
  ].sort(([a], [b]) => a.localeCompare(b))
  const rows = days.flatMap(([, own]) => {
    const [first] = own
    return first ? [[formatDate(first.payday), getCardProcessorName(first), formatMoney(sumOf(own, payoutCents))]] : []
  })
  yield toolCall('consultar_registros', { desde: context.today }, { cantidad: chosen.length })
  yield say(
    chosen.length
      ? `Las tarjetas todavía te tienen que pagar **${formatMoney(sumOf(chosen, payoutCents))}**, en ${pluralize(chosen.length, 'liquidación', 'liquidaciones')} ya presentadas.`
      : 'Por ahora, las tarjetas no tienen que pagarte nada más.',
    formatMarkdownTable(['Cuándo', 'Quién te paga', 'Importe'], rows.slice(0, MAX_PAYDAYS), 2),
    rows.length > MAX_PAYDAYS &&
      'Estos son los primeros pagos. Los demás están en [Tesorería](/s/tesoreria?vista=Cobros).',
  )
}

const payouts = { reads: 'settlements', needs: 'ver_facturacion' } as const

export default [
  {
    ...payouts,
    when: new RegExp(
      `cuando .*\\b(tarjetas?|visa|mastercard|liquidacion(es)?|${Object.values(PROCESSORS)
        .map(({ name }) => foldForSearch(name))
        .join('|')})\\b`,
    ),
    example: '¿Cuándo nos pagan las tarjetas?',
    steps: answerComingPayouts,
  },
  {
    ...payouts,
    when: /cuanto (cobramos|cobre|entro|ingreso)\b|cobros por (entidad|plataforma)/,
    example: '¿Cuánto cobramos con tarjetas este mes?',
    steps: answerPayoutsByProcessor,
  },
  {
    ...payouts,
    when: /resum\w+ (de )?(las )?liquidaciones|tarjetas.*\b(se quedaron|descontaron)|\b(se quedaron|descontaron)\b.*tarjetas/,
    example: 'Resumí las liquidaciones del mes pasado.',
    steps: answerPayoutSummary,
  },
  {
    ...payouts,
    when: /cobraron (bien|de mas)|(audita|revisa)\w* los cobros|tarjetas?.* no llegaron/,
    example: '¿Me cobraron bien las tarjetas el mes pasado?',
    steps: answerPayoutAudit,
  },
] satisfies Script[]
