import { capitalize, joinWithDots } from '#base/text.ts'
import { formatDateOrEmpty, formatDateRange } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { type Language, numberLocale } from '#locale/language.ts'
import { answerFooterTexts } from '#locale/texts/answerFooter.ts'
import { textsIn } from '#locale/translate.ts'
import type { Provenance } from './provenance.ts'

const ENTITY_KINDS = [
  'liquidaciones',
  'ventas',
  'movimientos',
  'facturas',
  'documentos',
  'cobros',
  'impuestos',
] as const

function formatRecordCount({ tipo, registros }: Provenance, l: Language): string {
  if (registros === undefined) return ''
  const key = tipo === 'tabla' ? 'origin.rows' : 'origin.records'
  return textsIn(l, answerFooterTexts)(key, { n: formatNumber(registros, 0, numberLocale(l)) })
}

export function describeProvenance(entry: Provenance, l: Language) {
  const { plataformas, plataformas_total: total, entidad, desde, hasta } = entry
  const platforms = plataformas.join(', ') + (total ? ` +${total - plataformas.length}` : '')
  const count = formatRecordCount(entry, l)
  const period = desde && hasta ? formatDateRange(desde, hasta) : formatDateOrEmpty(desde ?? hasta)
  const kind = ENTITY_KINDS.find((known) => known === entidad)
  const entity = kind ? textsIn(l, answerFooterTexts)(`origin.${kind}`) : capitalize(entidad)
  return { platforms, summary: joinWithDots(platforms, count, period), extent: joinWithDots(count, period, entity) }
}
