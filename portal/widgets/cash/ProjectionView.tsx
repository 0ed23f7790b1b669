import { useId, useState } from 'react'
import type { CashMovement, TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { AlertCircleIcon, ChartBarIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { ChartFrame } from '../charts/ChartFrame.tsx'
import { Swatch } from '../charts/ChartTooltip.tsx'
import { fixedAccent, toneColors } from '../charts/colors.ts'
import { EmptyWidgetNotice } from '../notices.tsx'
import { BucketTable } from './BucketTable.tsx'
import { MovementList } from './MovementList.tsx'
import { ProjectionTiles } from './ProjectionTiles.tsx'
import { hasBalance } from './projectionRules.ts'
import { OverdueTable, StartingAccountsTable } from './sideTables.tsx'

const ProjectionPlot = lazyComponent(() => import('./ProjectionPlot.tsx'), 'ProjectionPlot')

const MAX_LARGEST = 5
const LEGEND = [
  ['f.in', toneColors.green],
  ['f.out', toneColors.red],
  ['f.balance', fixedAccent],
] as const

type Props = { caja: TreasuryProjectionData }

function ProjectionChart({ caja }: Props) {
  const t = useTexts(financeTexts)
  if (!hasBalance(caja) && !caja.entradas && !caja.salidas) return <EmptyWidgetNotice className="h-67.5" />
  return (
    <div>
      <ChartFrame plot={ProjectionPlot} props={{ caja }} className="h-67.5" />
      <p className="flex justify-center gap-4 text-caption text-muted">
        {(hasBalance(caja) ? LEGEND : LEGEND.slice(0, -1)).map(([name, color]) => (
          <span key={name} className="flex items-center gap-1.5">
            <Swatch color={color} />
            {t(name)}
          </span>
        ))}
      </p>
    </div>
  )
}

const LargestMovements = ({ title, tipo, movements }: { title: string; tipo: string; movements: CashMovement[] }) => (
  <div className="min-w-0 rounded-control bg-soft/70 p-3">
    <p className="mb-2 font-semibold text-compact">{title}</p>
    {movements.length ? (
      <MovementList movements={movements.slice(0, MAX_LARGEST).map((movement) => ({ ...movement, tipo }))} />
    ) : (
      MISSING
    )}
  </div>
)

export function ProjectionView({ caja }: Props) {
  const t = useTexts(financeTexts, widgetTexts)
  const idBase = useId()
  const [chosenTab, setTab] = useState('proyeccion')
  const [asTable, setAsTable] = useState(false)
  const overdue = caja.vencido_sin_pagar.cantidad
  const tab = chosenTab === 'vencidas' && !overdue ? 'proyeccion' : chosenTab
  const tabs = [
    { value: 'proyeccion', label: t('cash.tab_flow') },
    ...(overdue ? [{ value: 'vencidas', label: `${t('cash.tab_overdue')} (${overdue})` }] : []),
    { value: 'saldos', label: `${t('cash.tab_accounts')} (${caja.saldos.length})` },
  ]
  return (
    <div className="space-y-3">
      <ProjectionTiles caja={caja} onOverdue={() => setTab('vencidas')} />
      {caja.primer_saldo_negativo && (
        <p role="status" className="flex items-center gap-2 rounded-control bg-bad-soft px-3.5 py-2.5 text-bad">
          <AlertCircleIcon className="size-4.5 shrink-0" />
          <span>
            {t('f.negative')} <b>{formatDate(caja.primer_saldo_negativo)}</b>.
          </span>
        </p>
      )}
      <div className="rounded-card bg-surface in-data-flat:p-4 in-data-flat:shadow-card">
        <div className="mb-2 flex flex-wrap items-center justify-end gap-2 print:hidden">
          <div className="min-w-0 flex-1 basis-96">
            <ViewTabs label={t('cash.views')} idBase={idBase} items={tabs} value={tab} onChange={setTab} />
          </div>
          {tab === 'proyeccion' && (
            <ActionButton type="button" size="sm" onClick={() => setAsTable(!asTable)}>
              {asTable ? <ChartBarIcon /> : <TableCellsIcon />}
              <span>{t(asTable ? 'w.view_chart' : 'w.view_table')}</span>
            </ActionButton>
          )}
        </div>
        <div role="tabpanel" id={`${idBase}-panel`} aria-label={tabs.find(({ value }) => value === tab)?.label}>
          {tab === 'vencidas' && <OverdueTable bills={caja.vencidas_lista} />}
          {tab === 'saldos' && <StartingAccountsTable accounts={caja.saldos} />}
          {tab === 'proyeccion' && (asTable ? <BucketTable caja={caja} /> : <ProjectionChart caja={caja} />)}
          {tab === 'proyeccion' && caja.mayores_entradas.length + caja.mayores_salidas.length > 0 && (
            <div className="mt-3 grid @2xl:grid-cols-2 grid-cols-1 gap-2.5">
              <LargestMovements title={t('cash.top_in')} tipo="entrada" movements={caja.mayores_entradas} />
              <LargestMovements title={t('cash.top_out')} tipo="salida" movements={caja.mayores_salidas} />
            </div>
          )}
        </div>
      </div>
      <ul className="flex flex-wrap gap-1.5 empty:hidden">
        {[...new Set(caja.avisos)].map((notice) => (
          <li key={notice} className="wrap-anywhere rounded-compact bg-warn-soft px-2.5 py-1 text-caption text-warn">
            {notice}
          </li>
        ))}
      </ul>
    </div>
  )
}
