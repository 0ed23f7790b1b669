/*
 * Sums up a reconciliation as a fixed opening, followed by the counts and a breakdown by company
 * when the result has a numeric settlement total.
 */
import { asList, asRecord } from '#base/values.ts'
import type { Language } from '#locale/language.ts'
import { textsIn } from '#locale/translate.ts'
import { pluralSuffix } from '../phrase.ts'

const MAX_NAMED_COMPANIES = 3

function describeResultsByCompany(companies: unknown, language: Language): string {
  // Companies without a name or without settlements are dropped before the limit, so they take
  // none of the places. A missing `conciliadas` counts as 0: `{ empresa: 'Sur', liquidaciones: 8
  // }` gives `Sur 0/8`.
  const named = asList(companies)
    .map(asRecord)
    .filter(({ empresa, liquidaciones }) => empresa && liquidaciones)
    .slice(0, MAX_NAMED_COMPANIES)
    .map(({ empresa, conciliadas, liquidaciones }) => `${empresa} ${conciliadas ?? 0}/${liquidaciones}`)
  const label = textsIn(language).pick('por empresa', 'by company', 'por empresa')
  return named.length ? ` (${label}: ${named.join(', ')})` : ''
}

function describeOutcome(result: Record<string, unknown>, total: number, language: Language): string {
  const { pick } = textsIn(language)
  // Replaces the counts and the company list. It needs an explicit 0: if `movimientos` is missing,
  // the counts are shown.
  if (asRecord(result.banco).movimientos === 0 && total > 0) {
    return pick(
      'no hay movimientos del banco cargados para cruzar',
      'no bank movements loaded to match',
      'não há movimentos do banco carregados para cruzar',
    )
  }
  const { conciliadas, pendientes_de_acreditar: waiting } = asRecord(result.liquidaciones)
  const [credited, paid] = [conciliadas ?? 0, result.facturas_pagadas]
  const s = pluralSuffix(paid)
  const items = [
    total
      ? pick(
          `${credited} de ${total} acreditadas`,
          `${credited} of ${total} credited`,
          `${credited} de ${total} creditadas`,
        )
      : pick('sin liquidaciones en el período', 'no settlements in the period', 'sem liquidações no período'),
    waiting && `${waiting} ${pick('sin acreditar', 'not credited yet', 'sem crédito')}`,
    paid &&
      `${paid} ${pick(`factura${s} pagada${s}`, `invoice${s} paid`, s ? 'notas fiscais pagas' : 'nota fiscal paga')}`,
  ]
  // Zero or missing counts leave falsy items, removed here. A total of 12 with 9 credited, 3
  // waiting and 1 paid gives "9 of 12 credited, 3 not credited yet, 1 invoice paid".
  return items.filter(Boolean).join(', ') + describeResultsByCompany(result.por_empresa, language)
}

export function describeReconciliation(result: unknown, language: Language): string {
  const opening = textsIn(language).pick(
    'Concilié las liquidaciones con el banco',
    'We reconciled settlements with the bank',
    'Concilei as liquidações com o banco',
  )
  // A total of 0 is still a number and leads to "no settlements in the period".
  const { total } = asRecord(asRecord(result).liquidaciones)
  return typeof total === 'number' ? `${opening}: ${describeOutcome(asRecord(result), total, language)}` : opening
}
