import { useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { UploadIcon } from '#locale/brivokUiIcons.ts'
import { FilterChips } from '../shared/page/FilterChips.tsx'
import { type ChosenPeriod, type Period, periodForPreset, RECONCILE_PERIOD_PRESETS } from './periods.ts'
import { useReconcileTexts } from './texts.ts'
import { useAskAssistant } from './useAskAssistant.ts'

type Props = { period: ChosenPeriod; onChange: (period: ChosenPeriod) => void }

/** The toolbar for the period. On a phone it does not stick to the top, since its three lines would cover the list. */
export function PeriodToolbar({ period, onChange }: Props) {
  const t = useReconcileTexts()
  const ask = useAskAssistant()
  const { desde, hasta, preset } = period
  const [choiceCount, setChoiceCount] = useState(0)
  const dateInputProps = (end: keyof Period) => ({
    required: true,
    value: period[end],
    className: 'h-8 w-34 grow rounded-compact text-compact',
    onChange: ({ target }: { target: { value: string } }) =>
      target.value && onChange({ desde, hasta, [end]: target.value }),
  })
  return (
    <div className="top-0 z-15 -mx-3 -mt-2 flex flex-wrap items-start gap-2 bg-page px-3 py-2 @xl:sticky md:-mx-6 md:px-6 print:hidden">
      <FilterChips
        label={t('rec.period')}
        chips={RECONCILE_PERIOD_PRESETS.map(({ key, label }) => ({ value: key, label: t(label) }))}
        value={preset}
        onChange={(key) => {
          setChoiceCount(choiceCount + 1)
          onChange(periodForPreset(key))
        }}
      />
      {/* Remount the date inputs when the user chooses a period. Otherwise an invalid date that was typed before could
          become valid and change the new period. */}
      <div key={choiceCount} className="grid grid-cols-2 gap-2 max-sm:w-full">
        <DateInput aria-label={t('rec.from')} max={hasta} {...dateInputProps('desde')} />
        <DateInput aria-label={t('rec.until')} min={desde} {...dateInputProps('hasta')} />
      </div>
      <ActionButton variant="default" onClick={() => ask(t('rec.ask_reconcile'))} className="ml-auto max-sm:w-full">
        <UploadIcon />
        {t('rec.with_ai')}
      </ActionButton>
    </div>
  )
}
