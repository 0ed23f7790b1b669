import { joinWithDots } from '#base/text.ts'
import { DocumentStackIcon } from '#locale/brivokUiIcons.ts'
import { CardRow } from '../cards/parts/CardRows.tsx'
import { formatAmount, nonBlankTexts, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { type ListViewProps, ResultViewFrame } from './ResultViewFrame.tsx'

export function DocumentListView({ data, l }: ListViewProps) {
  const t = createCardTranslator(l)
  return (
    <ResultViewFrame
      icon={DocumentStackIcon}
      title={t('card.documents')}
      list={data}
      emptyText={t('card.no_documents')}
    >
      {({ emisor, numero, fecha, valido, errores, total, moneda }, key) => (
        <CardRow
          key={key}
          title={trimmedText(emisor) || t('card.no_issuer')}
          facts={joinWithDots(
            trimmedText(numero),
            t.day(fecha),
            typeof valido === 'boolean' && t(valido ? 'card.validated' : 'card.needs_review'),
          )}
          problems={nonBlankTexts(errores)}
          figure={formatAmount(total, moneda)}
        />
      )}
    </ResultViewFrame>
  )
}
