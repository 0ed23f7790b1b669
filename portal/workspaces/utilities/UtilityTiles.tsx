/*
 * Shows the bill totals as four buttons that filter the list by state. The tiles keep no state:
 * `state` decides which one is pressed, and an empty string stands for all bills.
 */
import type { UtilityState, UtilitySummary } from '#core/api/billRecords.ts'
import { AlertCircleIcon, ClockIcon, ConfirmIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { TileButton } from '../shared/page/TileButton.tsx'
import { formatBillCount, useUtilitiesTexts } from './utilityLabels.tsx'

type Props = { summary: UtilitySummary; state: UtilityState | ''; onChange: (state: UtilityState | '') => void }

export function UtilityTiles({ summary, state, onChange }: Props) {
  const t = useUtilitiesTexts()
  // Has the same shape as the totals of a state, so that one loop can render all tiles.
  const all = { n: summary.facturas, total: summary.total }
  const tiles = [
    ['', 'sp.total_pagar', all, { tone: 'blue', icon: WalletIcon }],
    ['vencida', 'sp.vencido', summary.vencidas, { tone: 'red', ring: 'bad', icon: AlertCircleIcon }],
    ['por_vencer', 'sp.por_vencer', summary.por_vencer, { tone: 'amber', ring: 'warn', icon: ClockIcon }],
    ['vigente', 'sp.vigente', summary.vigentes, { tone: 'green', ring: 'ok', icon: ConfirmIcon }],
  ] as const

  // Clicking the pressed tile clears the filter. The first tile reports an empty string either
  // way, so it stays pressed.
  return tiles.map(([tileState, label, { n, total }, style]) => (
    <TileButton
      key={label}
      {...style}
      label={t(label)}
      value={formatMoney(total)}
      detail={formatBillCount(n, t)}
      pressed={state === tileState}
      onClick={() => onChange(state === tileState ? '' : tileState)}
    />
  ))
}
