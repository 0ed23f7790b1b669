import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { Side } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ArrowRightIcon, CheckIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { decisionToConfirmBatch } from '../rules/useRuleDecisions.ts'
import { useChatAboutRun } from '../run/useChatAboutRun.ts'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { SIDE_FILTERS } from '../worktable/worktableState.ts'

type StepProps = { number: number; title: string; waiting: number; headline: string; text: string; children: ReactNode }

function Step({ number, title, waiting, headline, text, children }: StepProps) {
  const t = useReconciliationTexts()
  return (
    <li className="flex flex-col gap-1.5 rounded-card border border-line p-4.5 max-sm:p-3">
      <div className="mb-1 flex items-center gap-2">
        <span className="grid size-6 shrink-0 place-items-center rounded-full bg-soft text-pill">{number}</span>
        <h3 className="flex-1 font-semibold text-card">{title}</h3>
        <Pill tone={waiting ? 'warn' : 'ok'} className="figures">
          {waiting ? formatCount(waiting, t) : t.pair('Al día', 'Done')}
        </Pill>
      </div>
      <p className="font-bold text-card tabular-nums">{headline}</p>
      <p className="text-muted text-note">{text}</p>
      <div className="mt-auto flex flex-wrap gap-2 pt-2 empty:hidden print:hidden">{children}</div>
    </li>
  )
}

export function MatchesStep({ workspace, waiting }: RunWorkspaceProps & { waiting: number }) {
  const t = useReconciliationTexts()
  const batch = decisionToConfirmBatch(workspace.data.automatica)
  const texts = waiting
    ? {
        headline: t.pair('{n} {n|cruce listo|cruces listos} para aprobar', '{n} {n|match|matches} ready to approve', {
          n: formatCount(waiting, t),
        }),
        text: t.pair(
          'El sistema ya encontró coincidencias entre tu banco y contabilidad. Podés aprobarlas juntas o revisarlas.',
          'The system already matched items between bank and accounting. Approve them together or review each one.',
        ),
      }
    : {
        headline: t.pair('Sin cruces pendientes', 'No pending matches'),
        text: t.pair(
          'Todas las coincidencias detectadas ya están confirmadas.',
          'All detected matches are already confirmed.',
        ),
      }
  return (
    <Step number={1} title={t.pair('Confirmar coincidencias', 'Confirm matches')} waiting={waiting} {...texts}>
      {batch && (
        <ActionButton
          size="sm"
          type="button"
          variant="dark"
          disabled={workspace.locked}
          onClick={() => workspace.submitDecision(batch)}
        >
          <CheckIcon />
          {batch.cantidad === 1
            ? t.pair('Confirmar coincidencia', 'Confirm match')
            : t.pair('Confirmar las {n}', 'Confirm all {n}', { n: batch.cantidad })}
        </ActionButton>
      )}
      <ActionButton
        size="sm"
        type="button"
        variant={batch ? 'outline' : waiting ? 'dark' : 'ghost'}
        onClick={workspace.dialog.openAllGroups}
      >
        {waiting ? t.pair('Revisar cruces', 'Review matches') : t.pair('Ver confirmados', 'View confirmed')}
        <ArrowRightIcon />
      </ActionButton>
    </Step>
  )
}

export function SideStep({ workspace, side, waiting }: RunWorkspaceProps & { side: Side; waiting: number }) {
  const t = useReconciliationTexts()
  const { ask } = useChatAboutRun(workspace)
  const { texts, labels, data } = workspace
  const { number, name, allMatched, help } = {
    banco: {
      number: 2 as const,
      name: texts.sideAShort,
      allMatched: t.pair('Todos los movimientos de este lado tienen su par.', 'Every item on this side is matched.'),
      help: t.pair('Agrupar con Brivok', 'Group with Brivok'),
    },
    contabilidad: {
      number: 3 as const,
      name: texts.sideBShort,
      allMatched: t.pair('Todos los registros de este lado tienen su par.', 'Every record on this side is matched.'),
      help: t.pair('Revisar con Brivok', 'Review with Brivok'),
    },
  }[side]
  const amount = workspace.pages.formatTotal(data.resumen?.[`importe_pendiente_${side}`], '')

  function showPending() {
    workspace.pages.filterPendingBy(SIDE_FILTERS[side])
    workspace.showTab('pendientes')
  }

  return (
    <Step
      number={number}
      title={texts[`step${number}Title`]}
      waiting={waiting}
      headline={waiting ? joinWithDots(formatCount(waiting, t), name, amount) : texts[`step${number}Done`]}
      text={waiting ? texts[`step${number}Hint`] : allMatched}
    >
      {waiting > 0 && (
        <>
          <ActionButton size="sm" type="button" onClick={showPending}>
            {t.pair('Ver movimientos', 'View items')}
            <ArrowRightIcon />
          </ActionButton>
          <ActionButton
            size="sm"
            type="button"
            variant="ghost"
            className="px-1.5 text-accent"
            onClick={() => ask(texts[`step${number}AiPrompt`](labels[side], waiting))}
          >
            <SparklesIcon />
            {help}
          </ActionButton>
        </>
      )}
    </Step>
  )
}
