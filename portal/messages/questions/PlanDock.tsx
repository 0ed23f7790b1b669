/*
 * Shows an agent's plan in a dock, with its progress and its steps, and lets the user approve it.
 * The plan is not stored here: each render reads it from the last message, so it disappears as
 * soon as that message is no longer an answer with a plan. A plan that needs approval is always
 * unfolded and has a button that sends a fixed text through `onChoose`. Other plans start folded,
 * and the only state is whether the user has opened them.
 */
import { type MouseEvent, useId, useState } from 'react'
import { ignoreEarlyClicks } from '#base/ignoreEarlyClicks.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { questionTexts } from '#locale/texts/questions.ts'
import { useTexts } from '#locale/translate.ts'
import { type AgentPlan, currentPlanStep, parsePlan } from './agentPlan.ts'
import { Dock, DockHeader } from './Dock.tsx'
import { latestPlan } from './latestPlan.ts'
import { PlanStepMark } from './PlanStepMark.tsx'
import type { QuestionChoice } from './questionChoice.ts'
import { showHiddenLines } from './showHiddenLines.ts'

/**
 * The mark is hidden from screen readers, so each step also carries its state as hidden text.
 * `vivo` is only passed on to the marks.
 */
export function PlanSteps({ plan, vivo }: { plan: AgentPlan; vivo: boolean }) {
  const t = useTexts(questionTexts)
  return (
    <ol className="relative flex max-h-[min(280px,32dvh)] flex-col gap-2 overflow-y-auto px-4 py-3.5 -outline-offset-2">
      {plan.pasos.map(({ texto, estado }, index) => (
        <li
          key={index}
          data-state={estado}
          aria-current={estado === 'en_curso' ? 'step' : undefined}
          className="flex gap-2.5 font-normal text-muted aria-[current]:font-medium aria-[current]:text-ink *:first:mt-0.5"
        >
          <PlanStepMark state={estado} live={vivo} />
          <span className="sr-only">{t(`plan.${estado}`)}: </span>
          <span className="wrap-anywhere">{texto}</span>
        </li>
      ))}
    </ol>
  )
}

/**
 * Mounted only while approval is possible. `useAction` supplies the busy flag that disables the
 * button and the error shown below it.
 */
function PlanApprovalRow({ onChoose }: Pick<QuestionChoice, 'onChoose'>) {
  const t = useTexts(questionTexts)
  const { run, busy, error } = useAction()
  function approve({ currentTarget }: MouseEvent) {
    // Starts from the button and finds the steps through the dock's `data-dock` attribute. This
    // relies on the plan being the first `ol` in the dock.
    const steps = currentTarget.closest('[data-dock]')?.querySelector('ol')
    // The last step and its scrolling list are checked before anything is sent. If the result is
    // true, this click approves nothing and the user has to click again.
    if (showHiddenLines(steps?.lastElementChild, steps)) return
    // The async wrapper turns an error thrown directly by `onChoose` into a rejected promise, so
    // `run` gets both kinds of failure in the same way.
    run(async () => onChoose(t('plan.aprobado_msg')), { fallback: t('ask.not_sent') })
  }
  return (
    <div ref={ignoreEarlyClicks} className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 pt-0.5 pb-4">
      <Button variant="dark" disabled={busy} onClick={approve}>
        <CheckIcon />
        {t('plan.aprobar')}
      </Button>
      <span className="text-muted text-note">{t('plan.o_cambios')}</span>
      <ActionLine error={error} className="basis-full" />
    </div>
  )
}

type Props = { messages: ChatMessage[]; streaming: boolean; onChoose?: QuestionChoice['onChoose'] }

/** Shows the plan of the conversation's last answer until all its steps are done. */
export function PlanDock({ messages, streaming, onChoose }: Props) {
  const t = useTexts(questionTexts)
  const bodyId = useId()
  const [opened, setOpened] = useState(false)
  const last = messages.at(-1)
  // Only the very last message counts. Once the user has written something after the plan, this is
  // false and the dock goes away.
  const result = last?.role === 'assistant' && latestPlan(last.parts)
  const plan = result && parsePlan(result)
  // With 3 of 3 steps done there is nothing left to follow. A plan with 2 of 3 stays, also after
  // streaming has ended.
  if (!plan || plan.hechos === plan.total) return null
  // Holds the `onChoose` function itself, not a boolean, so the row below can receive it without
  // another check for undefined.
  const approve = plan.aprobar && !streaming && onChoose
  // A plan that needs approval stays hidden while the answer is still streaming, or where the
  // caller gives no way to reply.
  if (plan.aprobar && !approve) return null
  return (
    <Dock aria-label={plan.titulo}>
      <DockHeader
        title={plan.titulo}
        subtitle={approve ? t('plan.waiting') : !opened && currentPlanStep(plan)?.texto}
        fold={approve ? undefined : { open: opened, bodyId, onToggle: () => setOpened(!opened) }}
      >
        <span role="img" aria-label={`${plan.hechos} ${t('plan.de')} ${plan.total}`} className="flex">
          <Pill className="figures">{`${plan.hechos}/${plan.total}`}</Pill>
        </span>
      </DockHeader>
      <div id={bodyId} hidden={!approve && !opened} className="border-t">
        <PlanSteps plan={plan} vivo={streaming} />
        {/* The key starts the wait again if a colleague's plan has replaced this one. */}
        {approve && <PlanApprovalRow key={last.id} onChoose={approve} />}
      </div>
    </Dock>
  )
}
