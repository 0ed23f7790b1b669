import { asNumber, asRecord } from '#base/values.ts'
import { NoticeIcon } from '#locale/brivokUiIcons.ts'
import { Overline } from '../cards/parts/CardFrame.tsx'
import { lookUp, trimmedText } from '../cards/parts/cardValues.ts'
import { type CardTextKey, createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { type ListViewProps, ResultViewFrame } from './ResultViewFrame.tsx'

const FINDING_KIND_LABELS: Record<string, CardTextKey> = {
  cobro: 'card.finding_charge',
  lectura: 'card.finding_reading',
}

export function CollectionsAuditView({ data, l }: ListViewProps) {
  const t = createCardTranslator(l)
  const { hallazgos, revisadas } = asRecord(data)
  const checked = asNumber(revisadas)
  return (
    <ResultViewFrame
      icon={NoticeIcon}
      title={t('card.audit')}
      description={checked !== undefined && t.count('card.checked', checked)}
      list={hallazgos}
      emptyText={t('card.no_findings')}
    >
      {(finding, key) => (
        <li key={key} className="flex flex-col gap-0.5 *:empty:hidden">
          <Overline className="text-warn">
            {t(lookUp(FINDING_KIND_LABELS, finding.tipo) ?? 'card.finding_review')}
          </Overline>
          <p className="font-semibold">{trimmedText(finding.titulo)}</p>
          <p className="text-compact">{trimmedText(finding.detalle)}</p>
          <p className="font-semibold tabular-nums">{trimmedText(finding.monto)}</p>
          <p className="text-muted text-note">{trimmedText(finding.sugerencia)}</p>
        </li>
      )}
    </ResultViewFrame>
  )
}
