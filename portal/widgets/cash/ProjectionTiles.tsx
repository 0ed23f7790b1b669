import type { TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ArrowDownIcon, ArrowUpIcon, BuildingLibraryIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'
import { FigureTile, FigureTiles } from '../FigureTiles.tsx'
import { formatPesos, hasBalance } from './projectionRules.ts'

export function ProjectionTiles({ caja, onOverdue }: { caja: TreasuryProjectionData; onOverdue: () => void }) {
  const t = useTexts(financeTexts)
  const { vencido_sin_pagar: overdue, primer_saldo_negativo: negativeOn } = caja
  const accounts = caja.saldos.length
  const [largest] = caja.mayores_entradas
  const finalAmount = hasBalance(caja) ? caja.saldo_final : caja.flujo_neto
  const isNegative = finalAmount != null && finalAmount < 0
  const date = formatDate(caja.hasta)

  // The click area of this button covers the whole tile.
  const overdueLink = overdue.cantidad > 0 && (
    <button
      type="button"
      onClick={onOverdue}
      className="rounded-sm text-left after:absolute after:inset-0 hover:text-ink"
    >
      {t('cash.overdue_apart')} <span className="figures">{formatPesos(overdue.importe)}</span>
    </button>
  )
  return (
    <FigureTiles>
      <FigureTile
        icon={BuildingLibraryIcon}
        label={t('f.start')}
        value={formatPesos(caja.saldo_inicial)}
        detail={accounts ? t('cash.accounts', { n: accounts }) : t('f.no_balance')}
      />
      <FigureTile
        icon={ArrowDownIcon}
        tone="green"
        label={t('f.in')}
        value={formatPesos(caja.entradas)}
        valueClassName="text-ok"
        detail={
          <p className="wrap-break-word">
            {largest
              ? `${largest.concepto || MISSING} (${formatPesos(largest.valor)})`
              : t('cash.collections_until', { date })}
          </p>
        }
      />
      <FigureTile
        icon={ArrowUpIcon}
        tone="red"
        label={
          <>
            {t('f.out')}{' '}
            {overdueLink && (
              <Pill tone="warn" className="h-4.5 px-1.5 align-top">
                {t('cash.overdue_badge', { n: overdue.cantidad })}
              </Pill>
            )}
          </>
        }
        value={formatPesos(caja.salidas)}
        valueClassName="text-bad"
        detail={overdueLink || t('cash.nothing_overdue')}
      />
      <FigureTile
        icon={WalletIcon}
        tone={isNegative ? 'red' : 'neutral'}
        label={t(hasBalance(caja) ? 'f.end' : 'f.net')}
        value={formatPesos(finalAmount)}
        valueClassName={isNegative ? 'text-bad' : undefined}
        detail={
          negativeOn
            ? `${t('f.negative')} ${formatDate(negativeOn)}`
            : `${t('f.to')} ${date} · ${t('cash.flow')} ${formatPesos(caja.flujo_neto)}`
        }
      />
    </FigureTiles>
  )
}
