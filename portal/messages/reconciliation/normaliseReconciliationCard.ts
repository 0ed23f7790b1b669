// Reads the result of a reconciliation. Old conversations contain field names that the server no longer uses, so both
// names are accepted.
import { asList, asNumber, asRecord } from '#base/values.ts'
import { recordsOf, trimmedText } from '../cards/parts/cardValues.ts'

const MAX_LABEL_LENGTH = 18

const numberOrZero = (value: unknown) => asNumber(value) ?? 0

export function normaliseReconciliationSide(value: unknown) {
  const side = asRecord(value)
  const total = asNumber(side.total)
  if (total === undefined) return undefined
  const paired = numberOrZero(side.con_pareja ?? side.cruzados)
  const unpaired = numberOrZero(side.sin_pareja ?? side.pendientes)
  // Round to 100 % only if everything is matched. Otherwise 1,999 of 2,000 would look finished.
  const ceiling = unpaired > 0 || paired < total ? 99 : 100
  return {
    total,
    paired,
    unpaired,
    outsidePeriod: numberOrZero(side.fuera_de_fechas),
    percent: asNumber(side.pct_importe) ?? (total ? Math.min(ceiling, Math.round((100 * paired) / total)) : 0),
    pairedAmount: trimmedText(side.importe_con_pareja),
    totalAmount: trimmedText(side.importe_total ?? side.importe_considerado),
    openAmount: trimmedText(side.importe_falta),
    outsideAmount: trimmedText(side.importe_fuera_de_fechas),
  }
}

const parseMovements = (list: unknown) =>
  asList(list)
    .map(asRecord)
    .map((movement) => ({
      date: trimmedText(movement.fecha),
      amount: trimmedText(movement.importe),
      text: trimmedText(movement.principal ?? movement.texto),
      detail: trimmedText(movement.detalle),
      isCode: movement.es_codigo === true,
    }))

function parseMatchedGroup(value: unknown) {
  const { cantidad, importe, movimientos } = asRecord(value)
  return { count: numberOrZero(cantidad), amount: trimmedText(importe), movements: parseMovements(movimientos) }
}

export function normaliseReconciliationCard(value: unknown) {
  const card = asRecord(value)
  const pending = asRecord(card.sin_pareja ?? card.sin_cruzar)

  function parseSide(key: 'a' | 'b', defaultLabel: string) {
    const totals = normaliseReconciliationSide(card[key])
    const [name, role] = [trimmedText(card[`nombre_${key}`]), trimmedText(card[`rol_${key}`])]
    const short = role || name
    const label = short && short.length <= MAX_LABEL_LENGTH ? short : defaultLabel
    return (
      totals && {
        ...totals,
        name: name || role || defaultLabel,
        role: short || defaultLabel,
        label,
        pending: parseMovements(pending[key]),
      }
    )
  }

  const [a, b] = [parseSide('a', 'Extracto'), parseSide('b', 'Contable')]
  if (typeof card.titulo !== 'string' || !a || !b) return undefined
  return {
    title: card.titulo,
    period: trimmedText(asRecord(card.periodo).texto),
    proposed: Boolean(card.propuestos),
    matches: numberOrZero(card.coincidencias ?? card.cruces),
    a,
    b,
    months: recordsOf(card.por_mes)
      .map((month) => ({
        month: trimmedText(month.mes),
        paired: numberOrZero(month.con_pareja ?? month.a_con_pareja ?? month.a_cruzados ?? month.banco_cruzados),
        unpaired: numberOrZero(month.sin_pareja ?? month.a_sin_pareja ?? month.a_pendientes ?? month.banco_pendientes),
      }))
      .filter(({ month }) => month),
    kinds: recordsOf(card.tipos)
      .map(({ texto, cantidad }) => ({ label: trimmedText(texto), count: numberOrZero(cantidad) }))
      .filter(({ label }) => label),
    examples: recordsOf(card.ejemplos)
      .map((example) => ({
        reason: trimmedText(example.motivo),
        a: parseMatchedGroup(example.a ?? example.banco),
        b: parseMatchedGroup(example.b ?? example.mayor),
      }))
      .filter(({ reason }) => reason),
  }
}

export type Reconciliation = NonNullable<ReturnType<typeof normaliseReconciliationCard>>
export type MatchedGroup = ReturnType<typeof parseMatchedGroup>
