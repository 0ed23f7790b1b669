import type { CalendarDay } from '#core/api/treasuryRecords.ts'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'
import { CALENDAR_STATES, type CalendarState, stateLabel } from './calendarStates.ts'
import { StateDisc } from './PlatformStateMark.tsx'

const ONLY_WHEN_PRESENT = ['pendiente', 'sin_banco']
const BUTTON =
  'inline-flex h-7 items-center gap-1.5 whitespace-nowrap rounded-full px-2 text-caption transition-colors hover:bg-hover pointer-coarse:h-11 aria-pressed:bg-accent-soft aria-pressed:text-accent'

type Props = { days: CalendarDay[]; filter?: string; onFilter: (state?: string) => void }

/** The legend shows how many days have each state. Its buttons filter the payouts by state. */
export function CalendarLegend({ days, filter, onFilter }: Props) {
  const t = useTexts(calendarTexts)
  const present = new Set(days.flatMap(({ plataformas }) => plataformas.map(({ estado }) => estado)))
  // Always show the chosen state, even if it does not occur in this month. Otherwise the filter would be invisible.
  const states = (Object.keys(CALENDAR_STATES) as CalendarState[]).filter(
    (state) => !ONLY_WHEN_PRESENT.includes(state) || present.has(state) || state === filter,
  )
  return (
    <fieldset
      aria-label={t('payouts.filter')}
      className="-mx-2 flex min-w-0 flex-wrap gap-x-1 @max-[561px]:justify-center"
    >
      {states.map((state) => {
        const count = days.filter(({ estado }) => estado === state).length
        return (
          <button
            key={state}
            type="button"
            title={t(`cal.d_${state}`)}
            aria-pressed={state === filter}
            onClick={() => onFilter(state === filter ? undefined : state)}
            className={BUTTON}
          >
            <StateDisc state={state} />
            {stateLabel(state, t)} {count > 0 && <b className="figures">{count}</b>}
          </button>
        )
      })}
      {filter && (
        <button
          type="button"
          onClick={({ currentTarget }) => {
            // This button is about to disappear, so move focus to the chosen state.
            currentTarget.parentElement?.querySelector<HTMLElement>('[aria-pressed=true]')?.focus()
            onFilter(undefined)
          }}
          className={`${BUTTON} font-semibold text-accent print:hidden`}
        >
          <CloseIcon className="size-3.5" />
          {t('payouts.clear')}
        </button>
      )}
    </fieldset>
  )
}
