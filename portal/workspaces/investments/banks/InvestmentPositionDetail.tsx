/*
 * Shows one position in full below its row: a title with bank, fund and state, then a grid of
 * labeled values. The grid is built from pairs of label and text, and pairs without a value are
 * left out. The copied text is made separately by `formatPositionForClipboard`, so a field added
 * to the grid does not reach the clipboard by itself.
 */
import type { InvestmentPosition } from '#core/api/investmentRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { formatSignedPercent } from '#workspaces/shared/analytics/figures/changes.ts'
import { RecordPanel } from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { formatPositionForClipboard } from './investmentExports.ts'
import { formatFundUnits, type InvestmentTexts, useInvestmentTexts } from './investmentLabels.ts'

/**
 * Numbers are tested against null, not for truth, so that a return of 0 keeps its place. For
 * example, a `tna` of 35.5 becomes "35,5%", while a null one becomes false and is dropped at the
 * end.
 */
function createPositionDetailFields(position: InvestmentPosition, t: InvestmentTexts) {
  const { cuotapartes, valor_cuotaparte: price, rendimiento, tna } = position
  const fields = [
    [t('invest.instrument'), position.fondo],
    [t('invest.class'), position.clase],
    [t('an.currency'), position.moneda],
    [t('invest.units'), cuotapartes != null && formatFundUnits(cuotapartes, 6)],
    [t('invest.price'), price != null && formatFundUnits(price, 6)],
    [t('invest.return'), rendimiento != null && formatSignedPercent(rendimiento, 2)],
    ['TNA', tna != null && `${formatNumber(tna, 2)}%`],
    [t('invest.start'), formatDateOrEmpty(position.constitucion)],
    [t('invest.maturity'), formatDateOrEmpty(position.vencimiento)],
    [t('invest.account'), position.cuenta],
    [t('invest.fund_id'), position.id_fondo],
    [t('invest.company'), position.sociedad],
    ['CUIT', position.cuit],
    [t('invest.updated'), formatDateOrEmpty(position.actualizado)],
  ] as const
  // Drops false, null, undefined and empty text. This works for zeros only because the numbers
  // above are already formatted as text. The labels that remain serve as React keys, so no two
  // fields may have the same label.
  return fields.filter(([, value]) => value)
}

/**
 * `currency` is used for the copied text alone. The grid shows the position's own `moneda`.
 */
export function InvestmentPositionDetail({ position, currency }: { position: InvestmentPosition; currency: string }) {
  const t = useInvestmentTexts()
  return (
    <RecordPanel
      record={position}
      copy={() => formatPositionForClipboard(position, currency, t)}
      copiedMs={1600}
      title={({ platform, banco_nombre, fondo, vigente }) => (
        <>
          <Platform code={platform} name={`${banco_nombre} · ${fondo}`} />
          <Pill tone={vigente ? 'ok' : 'neutral'}>{t(vigente ? 'invest.is_active' : 'invest.is_matured')}</Pill>
        </>
      )}
    >
      {() => (
        <dl className="grid @4xl:grid-cols-4 @xl:grid-cols-3 grid-cols-2 gap-x-6 gap-y-3 rounded-control border bg-surface p-3">
          {createPositionDetailFields(position, t).map(([label, value]) => (
            <div key={label}>
              <dt className="text-caption text-muted">{label}</dt>
              <dd className="wrap-anywhere font-semibold tabular-nums">{value}</dd>
            </div>
          ))}
        </dl>
      )}
    </RecordPanel>
  )
}
