import type { MessagePart } from '#conversations/messageTypes.ts'
import { TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { formatDate, formatDateTime } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { answerFooterTexts } from '#locale/texts/answerFooter.ts'
import { textsIn } from '#locale/translate.ts'
import { describeProvenance } from './describeProvenance.ts'
import { FoldedFooter } from './FoldedFooter.tsx'
import { collectProvenance, type Provenance, type ProvenanceSample } from './provenance.ts'

function SampleTable({ rows, l }: { rows: ProvenanceSample[]; l: Language }) {
  const t = textsIn(l, answerFooterTexts)
  return (
    <div className="mt-2 overflow-x-auto">
      <table className="w-full text-left [&_tr>*]:py-1.5 [&_tr>*]:not-last:pr-3 [&_td]:align-top">
        <thead className="text-caption text-muted">
          <tr className="*:font-medium">
            <th>{t('origin.date')}</th>
            <th className="w-full">{t('origin.merchant')}</th>
            <th className="text-right">{t('origin.amount')}</th>
          </tr>
        </thead>
        <tbody>
          {rows.map(({ fecha, comercio, importe, moneda, detalle }, index) => (
            <tr key={index} className="border-t">
              <td className="figures">{formatDate(fecha)}</td>
              <td>{comercio ?? MISSING}</td>
              <td className="figures text-right">
                {formatMoney(importe, moneda ?? 'ARS')}
                {detalle && <span className="text-caption text-muted"> {t(`origin.${detalle}`)}</span>}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

function ProvenanceEntry({ entry, l }: { entry: Provenance; l: Language }) {
  const t = textsIn(l, answerFooterTexts)
  const { platforms, extent } = describeProvenance(entry, l)
  return (
    <li className="rounded-control border bg-surface px-3.5 py-2.5 text-note">
      <p className="wrap-anywhere font-semibold text-compact">{platforms}</p>
      <p className="wrap-anywhere text-muted">{extent}</p>
      {Boolean(entry.actualizado) && (
        <p className="text-muted">{t('origin.updated', { when: formatDateTime(entry.actualizado) })}</p>
      )}
      {entry.parcial && <p className="text-warn">{t('origin.partial')}</p>}
      {entry.muestra.length > 0 && <SampleTable rows={entry.muestra} l={l} />}
    </li>
  )
}

export function ProvenanceFooter({ parts, l }: { parts: MessagePart[]; l: Language }) {
  const entries = collectProvenance(parts)
  const [first] = entries
  if (!first) return null
  return (
    <FoldedFooter
      icon={<TableCellsIcon />}
      label={textsIn(l, answerFooterTexts)('origin.title')}
      count={entries.length}
      summary={describeProvenance(first, l).summary}
    >
      {entries.map((entry, index) => (
        <ProvenanceEntry key={index} entry={entry} l={l} />
      ))}
    </FoldedFooter>
  )
}
