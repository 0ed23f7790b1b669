import type { ReactNode } from 'react'
import { asNumber } from '#base/values.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Panel } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { Legend } from '../Legend.tsx'
import { SIDES } from '../movements.ts'
import { ProgressIcon } from '../ProgressIcon.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import type { RunProgress } from './progressOfRun.ts'

type FigureProps = { name: string; amount: string; color?: string; children?: ReactNode }

const Figure = ({ name, amount, color = '', children }: FigureProps) => (
  <div className="min-w-0">
    <dt className="truncate text-caption text-muted">{name}</dt>
    <dd className={`figures text-heading ${color}`}>{amount}</dd>
    <dd className="text-caption text-muted">{children}</dd>
  </div>
)

type Props = RunWorkspaceProps & { progress: RunProgress }

function Totals({ workspace, progress }: Props) {
  const t = useReconciliationTexts()
  const { data, labels, pages } = workspace
  const difference = asNumber(data.resumen?.diferencia)
  const origin = progress.pendientes
    ? t.pair('Explicada por pendientes', 'Explained by pending items')
    : t.pair('Viene de conciliaciones con diferencia', 'From unbalanced matches')
  return (
    <dl className="grid @xl:grid-cols-3 grid-cols-1 gap-3 border-line border-t pt-3">
      {SIDES.map((side) => (
        <Figure key={side} name={labels[side]} amount={pages.formatTotal(data.resumen?.[side])}>
          {formatCount(data.resumen?.[`movimientos_${side}`] ?? 0, t)} {t.pair('movimientos', 'items')}
        </Figure>
      ))}
      <Figure
        name={t.pair('Diferencia neta', 'Net difference')}
        amount={pages.formatTotal(difference)}
        color={difference === undefined ? '' : difference ? 'text-warn' : 'text-ok'}
      >
        {difference !== undefined && (difference ? origin : t.pair('Cierra exacto', 'Balances exactly'))}
      </Figure>
    </dl>
  )
}

export function SummaryHead({ workspace, progress }: Props) {
  const t = useReconciliationTexts()
  const { complete, confirmados, propuestos, pendientes } = progress
  const [confirmed, matched] = [progress.pct ?? 0, progress.pctCruzado ?? 0]
  const countParameter = (count: number) => ({ n: formatCount(count, t) })
  const title = complete
    ? t.pair('¡Esta cuenta está 100% conciliada!', 'This account is 100% reconciled!')
    : t.pair('{pct}% cruzado', '{pct}% matched', { pct: matched })
  return (
    <Panel className="grid grid-cols-1 gap-3 p-4.5 max-sm:p-3">
      <div className="flex flex-wrap items-center gap-3">
        <ProgressIcon tipo={workspace.run.tipo} done={complete} />
        <div className="min-w-0 flex-1 basis-48">
          <div className="flex flex-wrap items-center gap-x-2.5">
            <h3 className="text-heading">{title}</h3>
            <Pill tone={complete ? 'ok' : 'accent'} className="figures">
              {formatCount(progress.cruzados, t)} / {formatCount(progress.total, t)} {t.pair('movimientos', 'items')}
            </Pill>
          </div>
          <p className="text-muted text-note">
            {complete
              ? workspace.data.resumen?.diferencia
                ? t.pair(
                    'No quedan movimientos pendientes, pero hay conciliaciones con diferencia.',
                    'There are no pending items left, but some matches do not balance.',
                  )
                : t.pair(
                    'No quedan diferencias ni movimientos pendientes en este período.',
                    'There are no remaining differences or pending items in this period.',
                  )
              : t.pair(
                  'Seguí estos pasos en orden para cerrar el mes sin revisar fila por fila.',
                  'Follow these steps in order to close the month without checking row by row.',
                )}
          </p>
        </div>
        {complete && (
          <ActionButton type="button" variant="dark" onClick={workspace.importFiles} className="print:hidden">
            <DocumentTextIcon />
            {t.pair('Subir próximo mes', 'Upload next month')}
          </ActionButton>
        )}
      </div>
      <div className="grid gap-1.5 tabular-nums">
        <div className="flex items-end justify-between gap-3">
          <Legend
            entries={[
              ['bg-ok', t.pair('{n} {n|confirmado|confirmados}', '{n} confirmed', countParameter(confirmados))],
              [
                'bg-warn/60',
                propuestos > 0 &&
                  t.pair('{n} {n|listo|listos} para confirmar', '{n} ready to confirm', countParameter(propuestos)),
              ],
              [
                'bg-ink/20',
                pendientes > 0 && t.pair('{n} sin par todavía', '{n} unmatched yet', countParameter(pendientes)),
              ],
            ]}
          />
          <span className="font-semibold text-caption">{matched}%</span>
        </div>
        <ProgressBar label={title} done={confirmed} waiting={matched - confirmed} tone="ok" className="h-2" />
      </div>
      <Totals workspace={workspace} progress={progress} />
    </Panel>
  )
}
