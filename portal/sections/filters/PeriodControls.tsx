import { bringIntoView } from '#base/bringIntoView.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CalendarDaysIcon } from '#locale/brivokUiIcons.ts'
import { monthRange } from '#locale/calendar.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'
import { type FilterEditor, pickedMonth } from './barRules.ts'
import { BAR_SEGMENTS, classesOfFilterControl } from './classesOfFilterControl.ts'
import { SectionMonthPicker } from './SectionMonthPicker.tsx'

const QUICK_PERIODS = [
  ['mes_actual', 'board.this_month'],
  ['mes_anterior', 'board.last_month'],
  ['30d', 'board.days30'],
] as const
const MORE_PERIODS = [
  ['7d', 'board.days7'],
  ['90d', 'board.days90'],
  ['anio_actual', 'board.this_year'],
  ['todo', 'board.all'],
  ['rango', 'board.pick'],
] as const

/** Marks a range that the user has entered as two dates, and not by choosing a month. */
const AS_TWO_DATES = { entre_fechas: '1' }

function RangeInputs({ values, setValues }: FilterEditor) {
  const t = useTexts(boardTexts)
  const renderDateInput = (name: 'desde' | 'hasta', label: string, bounds: { min?: string; max?: string }) => (
    <DateInput
      aria-label={label}
      value={values[name]}
      {...bounds}
      onChange={({ target }) => setValues({ ...values, ...AS_TWO_DATES, [name]: target.value })}
      className={classesOfFilterControl(false, 'w-37.5')}
    />
  )
  return (
    // On a phone, the date inputs appear beyond the edge of the scrolling filter bar, so scroll to them.
    <div ref={bringIntoView} className="flex shrink-0 scroll-mx-5 items-start gap-2">
      {renderDateInput('desde', t('board.from'), { max: values.hasta })}
      <span className="text-compact text-muted leading-8">{t('board.to')}</span>
      {renderDateInput('hasta', t('board.until'), { min: values.desde })}
    </div>
  )
}

/**
 * The choice between payment and presentation date. It is rendered in both rows of the bar. Depending on the width of
 * the page, `className` hides one of them.
 */
export function DateKindSwitch({ values, setValues, facets, className }: FilterEditor & { className: string }) {
  const t = useTexts(boardTexts)
  if (!facets?.con_presentacion) return null
  const byPresentation = values.tipo_fecha === 'presentacion'
  return (
    <div title={t('board.date_kind_hint')} className={`shrink-0 ${className}`}>
      <Segments label={t('board.date_kind')} className={BAR_SEGMENTS}>
        <Segment pressed={!byPresentation} onClick={() => setValues({ ...values, tipo_fecha: undefined })}>
          {t('board.payment_date')}
        </Segment>
        <Segment pressed={byPresentation} onClick={() => setValues({ ...values, tipo_fecha: 'presentacion' })}>
          {t('board.presentation')}
        </Segment>
      </Segments>
    </div>
  )
}

export function PeriodControls(editor: FilterEditor) {
  const t = useTexts(boardTexts)
  const { values, setValues, facets } = editor
  const { periodo = '' } = values
  const month = pickedMonth(values)
  const isChosenElsewhere = Boolean(month) || QUICK_PERIODS.some(([quick]) => quick === periodo)
  const selectValue = isChosenElsewhere ? '' : periodo
  const [first, last] = [facets?.datos_desde ?? undefined, facets?.datos_hasta ?? undefined]

  const setPeriod = (periodo: string, { desde, hasta, entre_fechas }: SectionFilters = {}) =>
    setValues({ ...values, periodo, desde, hasta, entre_fechas })
  const startingRange = { ...AS_TWO_DATES, desde: values.desde ?? first, hasta: values.hasta ?? last }

  return (
    <>
      <Segments label={t('board.period')} className={BAR_SEGMENTS}>
        {QUICK_PERIODS.map(([quick, text]) => (
          <Segment key={quick} pressed={quick === periodo} onClick={() => setPeriod(quick === periodo ? '' : quick)}>
            {t(text)}
          </Segment>
        ))}
      </Segments>
      <SectionMonthPicker
        value={month}
        min={first?.slice(0, 7)}
        max={last?.slice(0, 7)}
        title={t('board.pick_month_hint')}
        onChange={(chosen) => (chosen ? setPeriod('rango', monthRange(chosen)) : setPeriod(''))}
      />
      <Select
        aria-label={t('board.period')}
        icon={<CalendarDaysIcon />}
        value={selectValue}
        onChange={({ target: { value } }) => setPeriod(value, value === 'rango' ? startingRange : {})}
        className={classesOfFilterControl(selectValue, '@5xl:w-55 w-48')}
      >
        <option value="">{t(isChosenElsewhere ? 'board.more_periods' : 'board.default_period')}</option>
        {renderOptions(MORE_PERIODS.map(([value, text]) => [value, t(text)]))}
      </Select>
      {selectValue === 'rango' && <RangeInputs {...editor} />}
      <DateKindSwitch {...editor} className="@lg:@max-5xl:hidden" />
    </>
  )
}
