import type { ExampleMatch, ReconciliationRule, ReconciliationRun, Side } from '#core/api/bankAccountingRecords.ts'
import { SIDES } from '../movements.ts'
import { formatCount, type Texts } from '../useReconciliationTexts.ts'

const MAX_RULES = 6
const MAX_MATCHES = 3

export type WalkthroughStep = {
  key: string
  title: string
  detail: string
  count?: number | null
  matches?: ExampleMatch[]
}

function readingSteps({ tipo, resumen, actividad, control_datos }: ReconciliationRun, t: Texts): WalkthroughStep[] {
  const countOf = (side: Side) => resumen?.[`movimientos_${side}`] ?? actividad?.[side]?.total ?? 0
  const [a, b] = [countOf('banco'), countOf('contabilidad')]
  const sales = tipo === 'ventas'
  const problems = SIDES.flatMap((side) => control_datos?.[side]?.problemas ?? []).join(' ')
  return [
    {
      key: 'bank',
      title: sales
        ? t.pair('Leer los cobros', 'Read the receipts')
        : t.pair('Leer el extracto', 'Read the bank statement'),
      detail: sales
        ? t.pair(
            '{n} {n|movimiento|movimientos} de las entidades, tal como {n|llegó|llegaron} de la fuente.',
            '{n} platform {n|transaction|transactions} as received from the source.',
            { n: formatCount(a, t) },
          )
        : t.pair(
            '{n} {n|movimiento|movimientos} del extracto, tal como {n|llegó|llegaron} de la fuente.',
            '{n} bank {n|transaction|transactions} as received from the source.',
            { n: formatCount(a, t) },
          ),
      count: a,
    },
    {
      key: 'ledger',
      title: sales
        ? t.pair('Leer las ventas', 'Read the sales')
        : t.pair('Leer la contabilidad', 'Read the accounting'),
      detail: t.pair(
        '{n} {n|movimiento|movimientos} de tu sistema, sin cambiar sus importes ni conceptos.',
        '{n} system {n|transaction|transactions}, keeping {n|its|their} source amounts and descriptions.',
        { n: formatCount(b, t) },
      ),
      count: b,
    },
    {
      key: 'check',
      title: problems
        ? t.pair('Revisar los datos', 'Check the data')
        : t.pair('Verificar los datos', 'Verify the data'),
      detail:
        problems ||
        t.pair(
          'Comprobamos que el extracto esté completo y que no haya movimientos repetidos antes de cruzar.',
          'We check the statement is complete and has no duplicate transactions before matching.',
        ),
    },
  ]
}

function ruleSteps({ desglose_reglas, grupos }: ReconciliationRun, t: Texts): WalkthroughStep[] {
  const rules = desglose_reglas ?? []
  const matchesOf = ({ ejemplo, titulo }: ReconciliationRule) =>
    ejemplo ? [ejemplo] : grupos?.filter((group) => group.titulo === titulo).slice(0, MAX_MATCHES)
  const firstSteps = rules.slice(0, MAX_RULES).map((rule) => ({
    key: `rule-${rule.clave}`,
    title: t.pair('Aplicar: {title}', 'Apply: {title}', { title: rule.titulo }),
    detail: rule.detalle ?? '',
    count: rule.cruces,
    matches: matchesOf(rule),
  }))
  const rest = rules.slice(MAX_RULES)
  if (!rest.length) return firstSteps
  const others = {
    key: 'more-rules',
    title: t.pair('Otras {n} reglas', '{n} more rules', { n: rest.length }),
    detail: t.pair(
      'Se aplican con el mismo criterio y dejan sus propios resultados.',
      'They apply with the same criteria and keep their own results.',
    ),
    count: rest.reduce((sum, { cruces }) => sum + cruces, 0),
  }
  return [...firstSteps, others]
}

function resultSteps({ resumen, actividad }: ReconciliationRun, t: Texts): WalkthroughStep[] {
  const pendingOf = (side: Side) => (resumen ? resumen[`pendientes_${side}`] : actividad?.[side]?.pendientes) ?? 0
  const pending = pendingOf('banco') + pendingOf('contabilidad')
  return [
    {
      key: 'pending',
      title: t.pair('Dejar lo que no coincide', 'Leave what does not match'),
      detail: t.pair(
        '{n} {n|movimiento queda pendiente|movimientos quedan pendientes} para revisar. No se fuerza ningún cruce.',
        '{n} {n|transaction remains|transactions remain} pending for review. No match is forced.',
        { n: formatCount(pending, t) },
      ),
      count: pending,
    },
    {
      key: 'done',
      title: t.pair('Resultado', 'Result'),
      detail: t.pair(
        '{confirmed} {confirmed|coincidencia confirmada|coincidencias confirmadas} y {proposed} para revisar.',
        '{confirmed} confirmed {confirmed|match|matches} and {proposed} to review.',
        { confirmed: formatCount(resumen?.confirmados ?? 0, t), proposed: formatCount(resumen?.propuestos ?? 0, t) },
      ),
      count: resumen?.cruces,
    },
  ]
}

/** Returns three steps about reading the data, one for each of the first rules, and two final steps. */
export const walkthroughSteps = (data: ReconciliationRun, t: Texts) => [
  ...readingSteps(data, t),
  ...ruleSteps(data, t),
  ...resultSteps(data, t),
]
