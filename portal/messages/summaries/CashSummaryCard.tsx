import { asNumber, asRecord } from '#base/values.ts'
import { BanknotesIcon } from '#locale/brivokUiIcons.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardWarning } from '../cards/parts/CardNote.tsx'
import { formatAmount, nonBlankTexts } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { SummaryTile, SummaryTiles } from '../cards/parts/SummaryTile.tsx'

export function CashSummaryCard({ card: { datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  if (asNumber(datos.entradas) === undefined || asNumber(datos.salidas) === undefined) return null
  const hasBalance = asNumber(datos.saldo_inicial) !== undefined
  const [end, firstNegative] = [t.day(datos.hasta), t.day(datos.primer_saldo_negativo)]
  const result = asNumber(hasBalance ? datos.saldo_final : datos.flujo_neto)
  const overdue = asRecord(datos.vencido_sin_pagar)
  const overdueCount = asNumber(overdue.cantidad)
  const warnings = nonBlankTexts([
    firstNegative && t('card.first_negative', { day: firstNegative }),
    overdueCount && t.count('card.overdue', overdueCount, { amount: formatAmount(overdue.importe) }),
    ...nonBlankTexts(datos.avisos),
  ])
  return (
    <CardFrame icon={BanknotesIcon} title={t('card.cash')} description={end && t('card.through', { day: end })}>
      <SummaryTiles>
        <SummaryTile
          label={t('card.starting')}
          value={formatAmount(datos.saldo_inicial)}
          detail={!hasBalance && t('card.no_balance')}
        />
        <SummaryTile label={t('card.inflows')} value={formatAmount(datos.entradas)} />
        <SummaryTile label={t('card.outflows')} value={formatAmount(datos.salidas)} />
        <SummaryTile
          // Highlight only positive results. In a theme with a green accent, a deficit would look like good news.
          outcome={(result ?? 0) >= 0}
          label={t(hasBalance ? 'card.ending' : 'card.net_flow')}
          value={formatAmount(result)}
        />
      </SummaryTiles>
      {warnings.length > 0 && (
        <CardWarning>
          {warnings.map((warning, index) => (
            <p key={index}>{warning}</p>
          ))}
        </CardWarning>
      )}
    </CardFrame>
  )
}
