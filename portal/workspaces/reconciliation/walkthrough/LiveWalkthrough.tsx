import { useMemo } from 'react'
import type { ReconciliationRun } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { PauseIcon, PlayIcon, UndoIcon } from '#locale/brivokUiIcons.ts'
import type { FormatRunTotal } from '../run/useMovementPages.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { StepLine } from './StepLine.tsx'
import { type ReconcileProgress, useProgressNotifications, useWalkthroughReplay } from './useWalkthroughReplay.ts'
import { walkthroughSteps } from './walkthroughSteps.ts'

function StageBadge({ notice }: { notice?: ReconcileProgress }) {
  const t = useReconciliationTexts()
  if (!notice) return <Pill>{t.pair('Recorrido guardado', 'Saved walkthrough')}</Pill>
  if (notice.stage === 'done') return <Pill tone="accent">{t.pair('Terminó', 'Finished')}</Pill>
  if (notice.stage === 'error') return <Pill tone="bad">{t.pair('No terminó', 'Did not finish')}</Pill>
  return <Pill tone="ok">{t.pair('En curso', 'Live')}</Pill>
}

/**
 * Shows how the matches of a run were found, either as a replay or live while the server is working. Rendered below the
 * header of the dialog.
 */
export function LiveWalkthrough({ data, formatTotal }: { data: ReconciliationRun; formatTotal: FormatRunTotal }) {
  const t = useReconciliationTexts()
  const steps = useMemo(() => walkthroughSteps(data, t), [data, t])
  const last = steps.length - 1
  const { latest, ofThisRun } = useProgressNotifications(data.regla)
  const { current, playing, show, toggle } = useWalkthroughReplay(last, ofThisRun)
  return (
    <>
      <div className="grid gap-3 px-6 pt-4 pb-2">
        <div className="flex items-start justify-between gap-3">
          <p className="text-muted text-note">
            {t.pair(
              'Así se leyeron las fuentes, se aplicaron las reglas y se armaron los cruces. Los importes son los de la fuente.',
              'This is how sources were read, rules applied and matches built. Amounts come from the source.',
            )}
          </p>
          <StageBadge notice={ofThisRun} />
        </div>
        <ProgressBar
          label={t.pair('Conciliación en vivo', 'Reconciliation live')}
          done={Math.round((current / last) * 100)}
          tone={ofThisRun?.stage === 'error' ? 'bad' : 'accent'}
        />
      </div>
      <ol className="min-h-0 flex-1 overflow-y-auto px-3 py-2">
        {steps.map((step, index) => (
          <StepLine
            key={step.key}
            step={step}
            formatTotal={formatTotal}
            number={index + 1}
            state={index < current ? 'passed' : index > current ? 'ahead' : 'current'}
            onClick={() => show(index)}
          />
        ))}
      </ol>
      <div className={dialogClasses.footer}>
        <p role="status" className="mr-auto text-caption text-muted">
          {latest &&
            t.pair('Último aviso del servidor: {stage}.', 'Latest server update: {stage}.', {
              stage: latest.stage || t.pair('en curso', 'in progress'),
            })}
        </p>
        <ActionButton type="button" onClick={() => show(0)}>
          <UndoIcon />
          {t.pair('Reiniciar', 'Restart')}
        </ActionButton>
        <ActionButton type="button" variant="dark" disabled={current === last && !playing} onClick={toggle}>
          {playing ? <PauseIcon /> : <PlayIcon />}
          {playing ? t.pair('Pausar', 'Pause') : t.pair('Reproducir', 'Play')}
        </ActionButton>
      </div>
    </>
  )
}
