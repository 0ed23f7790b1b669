/*
 * Draws the round mark in front of a plan step, with a look and an icon chosen by the step's
 * state. It is decoration for the eye only, so the caller must give the state as text too.
 */
import { classNames } from '#core/ui/classNames.ts'
import { CheckIcon, CloseIcon } from '#locale/brivokUiIcons.ts'

/**
 * The keys also define `PlanStepState`, so a new state needs a look here before it type-checks
 * elsewhere.
 */
const LOOKS = {
  hecho: 'bg-ok-soft text-ok',
  cancelado: 'bg-soft text-muted',
  en_curso:
    'border-[1.5px] border-accent/20 border-t-accent border-r-accent data-live:animate-[spin_1.3s_linear_infinite]',
  pendiente: 'border-[1.5px] border-quiet/70',
}
export type PlanStepState = keyof typeof LOOKS

/**
 * When `live` is false, `data-live` has to be undefined: React would write false as the text
 * "false", and the attribute's presence alone would start the spinning.
 */
export function PlanStepMark({ state, live = false }: { state: PlanStepState; live?: boolean }) {
  return (
    <span
      aria-hidden="true"
      data-state={state}
      data-live={live || undefined}
      className={classNames('grid size-4 shrink-0 place-items-center rounded-full', LOOKS[state])}
    >
      {state === 'hecho' && <CheckIcon className="size-2.5" strokeWidth={3} />}
      {state === 'cancelado' && <CloseIcon className="size-2.5" strokeWidth={3} />}
    </span>
  )
}
