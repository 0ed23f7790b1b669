import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { type Translator, textsIn, useTexts } from '#locale/translate.ts'

export const DUE_TONES = {
  vencida: 'bad',
  hoy: 'warn',
  semana: 'warn',
  futura: 'neutral',
  pagada: 'ok',
} satisfies Record<string, PillTone>

export type DueState = keyof typeof DUE_TONES

export const isDueState = (value: unknown): value is DueState => Object.hasOwn(DUE_TONES, String(value))

/** Returns the label of a state for exported files, which are in Spanish for every user. */
export const dueStateInSpanish = (value: unknown) =>
  isDueState(value) ? textsIn('es', widgetTexts)(`w.est_${value}`) : ''

/** Returns the label of a state, or the state itself if it is unknown. */
export const dueStateLabel = (state: string, t: Translator<typeof widgetTexts>) =>
  isDueState(state) ? t(`w.est_${state}`) : state

export const DueStateLabel = ({ state }: { state: string }) => dueStateLabel(state, useTexts(widgetTexts))

type PillProps = { state: string; tones?: Record<DueState, PillTone> }

export const DueStatePill = ({ state, tones = DUE_TONES }: PillProps) => (
  <Pill tone={isDueState(state) ? tones[state] : 'neutral'}>
    <DueStateLabel state={state} />
  </Pill>
)
