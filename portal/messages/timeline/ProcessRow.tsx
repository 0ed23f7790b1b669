/*
 * Renders a period of agent work as a button with one status line, which unfolds into the full
 * list of steps. While the work is live, the line shows the current action, a running counter and,
 * after a long standstill, a stall notice. Once the work has ended, it shows a summary with the
 * total time and the number of steps. The parent owns the open state, and the row only asks for a
 * change through `onToggle`.
 */
import type { MouseEvent } from 'react'
import { asNumber } from '#base/values.ts'
import { classNames } from '#core/ui/classNames.ts'
import { DocScanLoader } from '#kit/loading/DocScanLoader.tsx'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { CheckIcon, ChevronRightIcon, NoticeIcon } from '#locale/brivokUiIcons.ts'
import { formatDuration } from '#locale/formatDates.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { stopAutoScroll } from '../scrollEvents.ts'
import { ElapsedCounter } from './ElapsedCounter.tsx'
import { useStallSeconds } from './elapsedTime.ts'
import { LatestSteps, ProcessDetail } from './ProcessDetail.tsx'
import { type RenderBlock, stepsOf } from './renderBlocks.ts'
import { failedWithKnownReason, useStepSentences } from './stepLines.ts'

/**
 * Matches anywhere in a tool's name and ignores case, so `generar_pdf` gets the document
 * animation.
 */
const DOCUMENT_TOOL = /archivo|pdf|doc|factura|imagen|reconocer/i

function StatusIcon({ live, failed, tool = '' }: { live: boolean; failed: boolean; tool?: string }) {
  if (!live) return failed ? <NoticeIcon className="text-warn" /> : <CheckIcon className="text-ok" />
  return DOCUMENT_TOOL.test(tool) ? <DocScanLoader compact /> : <InfinityLoader className="scale-125 text-accent" />
}

/**
 * Steps and reasoning both carry a time. One without a usable number counts as 0, so it cannot
 * spoil the sum.
 */
function totalWorkMs(blocks: RenderBlock[]): number {
  const timed = [...stepsOf(blocks), ...blocks.filter((block) => block.kind === 'reasoning')]
  return timed.reduce((sum, { ms }) => sum + (asNumber(ms) ?? 0), 0)
}

type Props = { bloques: RenderBlock[]; vivo: boolean; open: boolean; onToggle: () => void }

/** A period of the agent's work. Shown as one line that the user can unfold. */
export function ProcessRow({ bloques, vivo, open, onToggle }: Props) {
  const t = useTexts(chatTexts, messageTexts)
  const sentences = useStepSentences()
  const steps = stepsOf(bloques)
  const lastStep = steps.at(-1)
  const running = bloques.findLast((block) => block.kind === 'running')
  // The stall count restarts whenever this key changes. The lengths are part of it so that a
  // second step of the same tool also counts as progress, although the names stay equal.
  const stalled = useStallSeconds([bloques.length, steps.length, running?.name, lastStep?.name].join('|'), vivo)
  // Ended work without any step has nothing to sum up. This return must stay below the hooks,
  // which have to run on every render.
  if (!vivo && !lastStep) return null

  // Only the last step decides. A failure that was followed by another step does not mark the row.
  const failed = failedWithKnownReason(lastStep)
  // A running step comes before the last finished one. With neither, the row says that the agent
  // is thinking.
  const status = (running && sentences.running(running)) ?? (lastStep && sentences.done(lastStep)) ?? t('chat.pensando')
  const seconds = totalWorkMs(bloques) / 1000
  const summary = t(seconds >= 1 ? 'msg.worked_for' : 'msg.worked', {
    d: formatDuration(seconds),
    count: `${steps.length} ${t(steps.length === 1 ? 'chat.paso' : 'chat.pasos')}`,
  })

  function toggle(event: MouseEvent) {
    // Only unfolding stops auto-scroll. Folding leaves it as it is.
    if (!open) stopAutoScroll(event.currentTarget)
    onToggle()
  }

  // Without a running step, the status already names the last step, so the preview below leaves
  // that one out.
  return (
    <div>
      <button
        type="button"
        aria-expanded={open}
        onClick={toggle}
        className="touch-target flex min-h-7 max-w-full items-center gap-2 rounded-compact text-left text-compact text-muted transition-colors hover:text-ink print:hidden"
      >
        <StatusIcon live={vivo} failed={failed} tool={running?.name} />
        {vivo && <span className="truncate font-semibold text-ink">{status}</span>}
        {vivo && <ElapsedCounter />}
        {!vivo && <span>{failed ? `${summary} · ${status}` : summary}</span>}
        {stalled > 0 && <span className="shrink-0 text-warn">{t('msg.stalled', { m: Math.floor(stalled / 60) })}</span>}
        <ChevronRightIcon className={classNames('size-3.5 transition-transform', open && 'rotate-90')} />
      </button>
      {open && <ProcessDetail blocks={bloques} />}
      {!open && vivo && <LatestSteps steps={running ? steps : steps.slice(0, -1)} />}
    </div>
  )
}
