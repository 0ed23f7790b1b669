/*
 * Translates the state and type codes of a task into labels, and draws the state as a coloured
 * pill. Both tables are read through `lookUp`, so an unknown code gives a fallback or undefined
 * rather than an error.
 */
import { classNames } from '#core/ui/classNames.ts'
import type { Language } from '#locale/language.ts'
import { taskTexts } from '#locale/texts/agentWork.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { lookUp } from '../cards/parts/cardValues.ts'

type Key = TextKey<typeof taskTexts>

/**
 * Other modules compare with these codes directly: `en_curso` also controls the clock and the
 * polling.
 */
const STATE_LABELS: Record<string, [label: Key, colorClass: string]> = {
  en_curso: ['work.running', 'text-accent'],
  lista: ['work.done', 'text-ok'],
  fallida: ['work.failed', 'text-warn'],
  cancelada: ['work.stopped', 'text-muted'],
}
const TYPE_LABELS: Record<string, Key> = { general: 'work.writes', explorar: 'work.reads' }

export const isTaskState = (state: unknown): state is string => lookUp(STATE_LABELS, state) !== undefined

/**
 * Returns undefined for an unknown type, which callers use both to leave out the label and to
 * reject the type.
 */
export function taskTypeLabel(type: unknown, l: Language): string | undefined {
  const key = lookUp(TYPE_LABELS, type)
  return key && textsIn(l, taskTexts)(key)
}

/** Shows the state of a task, or "Sin actualizar" if the state is unknown or could not be loaded. */
export function TaskStatePill({ state, l }: { state?: string; l: Language }) {
  const [label, colorClass] = lookUp(STATE_LABELS, state) ?? ['work.not_updated', 'text-muted']
  return (
    <span
      role="status"
      className={classNames('inline-flex shrink-0 items-center gap-1.5 font-semibold text-note', colorClass)}
    >
      <span className="size-1.25 rounded-full bg-current" />
      {textsIn(l, taskTexts)(label)}
    </span>
  )
}
