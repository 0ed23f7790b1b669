import { clamp } from '#base/values.ts'
import type { Figure, NamedGroup } from '#core/api/analyticRecords.ts'
import type { ChecksOfBank, ChecksOfStatus } from '#core/api/checkRecords.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { CheckStatusPill } from '../badges.tsx'
import { useCheckTexts } from '../checkLabels.ts'

/** The minimum length of a bar, so that the smallest share is still visible. */
const MIN_BAR = 2

const BANK_AMOUNTS = [
  ['activos', ''],
  ['vencen_7d', 'text-warn'],
  ['pendientes', 'text-muted'],
  ['pagados', 'text-ok'],
  ['rechazados', 'text-bad'],
] as const

const formatShare = (share: Figure) => (share == null ? MISSING : `${share.toFixed(1)}%`)

/** Shows an amount in a color. Missing amounts stay gray, since a red dash would look like a problem. */
export const ColoredAmount = ({ value, className }: { value: Figure; className: string }) => (
  <span className={`whitespace-nowrap ${value == null ? 'text-muted' : className}`}>{formatMoney(value)}</span>
)

export function ChecksByBank({ banks, onPick }: { banks: ChecksOfBank[]; onPick: (bank: NamedGroup) => void }) {
  const t = useCheckTexts()
  return (
    <BreakdownTable
      label={t('chk.view_banco')}
      rows={banks}
      onPick={onPick}
      pickHint={t('an.filter')}
      fitsFrom={960}
      empty={t('chk.none')}
      columns={[
        {
          key: 'banco',
          header: t('chk.bank'),
          render: ({ clave, nombre }) => <Platform code={clave} name={nombre} size={22} />,
        },
        ...BANK_AMOUNTS.map(([key, className]) => ({
          key,
          header: t(`chk.${key}`),
          render: (bank: ChecksOfBank) => <ColoredAmount value={bank[key]} className={className} />,
        })),
        { key: 'cantidad', header: t('chk.checks'), render: ({ cantidad }) => formatNumber(cantidad) },
        {
          key: 'total',
          header: t('chk.total'),
          main: true,
          render: ({ total, pct_participacion: share }) => (
            <TwoLines secondLine={share != null && formatShare(share)}>
              <ColoredAmount value={total} className="font-semibold" />
            </TwoLines>
          ),
        },
      ]}
    />
  )
}

export function ChecksByStatus({ statuses, onPick }: { statuses: ChecksOfStatus[]; onPick: (status: string) => void }) {
  const t = useCheckTexts()
  return (
    <BreakdownTable
      label={t('chk.view_estado')}
      rows={statuses.map((status) => ({ ...status, nombre: status.clave }))}
      onPick={({ clave }) => onPick(clave)}
      pickHint={t('an.filter')}
      empty={t('chk.none')}
      columns={[
        {
          key: 'estado',
          header: t('chk.reported_status'),
          render: ({ clave, grupo }) => <CheckStatusPill text={clave} group={grupo} />,
        },
        { key: 'cantidad', header: t('chk.count'), render: ({ cantidad }) => formatNumber(cantidad) },
        {
          key: 'participacion',
          header: t('chk.share'),
          render: ({ clave, pct_participacion: share }) => (
            <div className="flex items-center justify-end gap-2">
              <ProgressBar
                label={clave}
                done={clamp(share ?? 0, MIN_BAR, 100)}
                valueText={formatShare(share)}
                className="w-24"
              />
              <span className="w-12">{formatShare(share)}</span>
            </div>
          ),
        },
        {
          key: 'importe',
          header: t('chk.amount'),
          main: true,
          render: ({ importe }) => <ColoredAmount value={importe} className="font-semibold" />,
        },
      ]}
    />
  )
}
