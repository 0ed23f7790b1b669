import type { CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ClockIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { ChartCard } from '#workspaces/shared/analytics/figures/ChartCard.tsx'
import type { AccountControls } from './accountControls.ts'
import { useAccountTexts } from './accountTexts.ts'
import { AGING_BUCKETS } from './agingBuckets.ts'

/** The minimum width of each part of the bar, so that small debts stay visible. */
const MIN_WIDTH_PERCENT = 2

type Bucket = AccountControls['bucket']
type Props = { data: CurrentAccountsWorkspaceData; chosen: Bucket; onChoose: (bucket: Bucket) => void }

export function AgingCard({ data: { aging, moneda_activa }, chosen, onChoose }: Props) {
  const t = useAccountTexts()
  const whole = totalOf(AGING_BUCKETS, ({ key }) => aging[key]) ?? 0
  const showAll = chosen !== 'todos' && (
    <ActionButton
      type="button"
      variant="ghost"
      size="sm"
      onClick={() => onChoose('todos')}
      className="-my-1 self-start print:hidden"
    >
      <CloseIcon />
      {t('cc.all_buckets')}
    </ActionButton>
  )
  return (
    <ChartCard icon={ClockIcon} title={t('cc.aging')} aside={showAll}>
      {whole > 0 && (
        <div aria-hidden="true" className="flex h-2.5 gap-px overflow-clip rounded-full [print-color-adjust:exact]">
          {AGING_BUCKETS.filter(({ key }) => aging[key] > 0).map(({ key, bar }) => (
            <div
              key={key}
              style={{ width: `${Math.max(MIN_WIDTH_PERCENT, (aging[key] / whole) * 100)}%` }}
              className={classNames('transition-opacity', bar, chosen !== 'todos' && chosen !== key && 'opacity-30')}
            />
          ))}
        </div>
      )}
      <div className="flex flex-wrap gap-2">
        {AGING_BUCKETS.map(({ key, bar }) => (
          <button
            key={key}
            type="button"
            aria-pressed={chosen === key}
            onClick={() => onChoose(chosen === key ? 'todos' : key)}
            className="grow basis-28 @lg:@max-2xl:basis-44 rounded-control border px-3 py-2 text-left transition-colors not-aria-pressed:hover:bg-soft aria-pressed:border-accent aria-pressed:bg-accent-soft"
          >
            <span className="flex items-center gap-1.5 text-caption text-muted">
              <span className={classNames('size-2.5 rounded-full [print-color-adjust:exact]', bar)} />
              {t(`cc.${key}`)}
            </span>{' '}
            <span className="figures block whitespace-nowrap font-semibold">
              {formatMoney(aging[key], moneda_activa)}
            </span>
          </button>
        ))}
      </div>
    </ChartCard>
  )
}
