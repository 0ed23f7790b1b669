/*
 * Lets the user plan a recurring report of a section and sends the plan to the API. All fields
 * live in one `plan` object, whose shape is nearly that of the request, so submitting only adds
 * the name and section and drops the day where it has no meaning. A plan without channels is
 * stopped here with an error. After a success, the notice closes the form for further input and
 * the channels are refreshed.
 */
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { formatHour } from '#locale/formatDates.ts'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { useTexts } from '#locale/translate.ts'
import { ChannelPicker } from './ChannelPicker.tsx'
import { OneTimeForm } from './WidgetActionDialog.tsx'

/**
 * Each number is both the value that is sent and the end of a text key: 1 uses `act.d1`.
 */
const WEEKDAYS = [1, 2, 3, 4, 5, 6, 7] as const
/** Only the days that exist in every month. */
const MONTH_DAYS = Array.from({ length: 28 }, (_, index) => index + 1)
/**
 * Full hours from 0 to 23.
 */
const HOURS = Array.from({ length: 24 }, (_, hour) => hour)

/**
 * Day 1 is valid for weekly and monthly plans alike, so it is also the value to which a change of
 * frequency resets the day.
 */
const INITIAL_PLAN = { frecuencia: 'semanal', dia: 1, hora: 8, archivo: 'pdf', canales: [] as string[] }

type Props = { sectionId: string; titulo: string; isFiltered?: boolean; onClose: () => void }

export function ReportScheduleDialog({ sectionId, titulo, isFiltered, onClose }: Props) {
  const t = useTexts(widgetActionTexts)
  const action = useAction()
  const [plan, setPlan] = useState(INITIAL_PLAN)
  // Merges into the plan of the current render, so a second call in the same event would discard
  // the first one's changes. Fields that depend on each other must change in one call, as the
  // frequency and the day do: day 20 of a month would otherwise remain in a weekly plan, whose
  // options end at 7.
  const changePlan = (changes: Partial<typeof plan>) => setPlan({ ...plan, ...changes })
  const isDaily = plan.frecuencia === 'diaria'

  function scheduleReport() {
    // Checked before the request, because an empty list is not accepted for a report.
    if (!plan.canales.length) return action.showError(t('act.pick_channel'))
    // `dia` comes after the spread to override it. An undefined value disappears from the JSON
    // body, so a daily report is sent without a day.
    const report = { ...plan, nombre: titulo, seccion: sectionId, dia: isDaily ? undefined : plan.dia }
    void action.run(() => apiClient.scheduleReport(report), {
      notice: `${t('act.report_ok')} ${plan.canales.join(', ')}.`,
      refresh: ['channels'],
    })
  }

  return (
    <OneTimeForm
      title={t('act.report_title')}
      description={`${titulo} · ${t('act.report_desc')}`}
      action={action}
      submitLabel={t('act.schedule')}
      busyLabel={t('act.scheduling')}
      onSubmit={scheduleReport}
      onClose={onClose}
    >
      <Field label={t('act.freq')} className={isDaily ? 'col-span-full' : 'max-sm:col-span-full'}>
        <Select value={plan.frecuencia} onChange={({ target }) => changePlan({ frecuencia: target.value, dia: 1 })}>
          {renderOptions({ diaria: t('act.daily'), semanal: t('act.weekly'), mensual: t('act.monthly') })}
        </Select>
      </Field>
      {!isDaily && (
        <Field label={t('act.day')} className="max-sm:col-span-full">
          <Select value={plan.dia} onChange={({ target }) => changePlan({ dia: Number(target.value) })}>
            {plan.frecuencia === 'semanal'
              ? renderOptions(WEEKDAYS.map((day) => [day, t(`act.d${day}`)]))
              : renderOptions(MONTH_DAYS.map((day) => [day, `${t('act.day_n')} ${day}`]))}
          </Select>
        </Field>
      )}
      <Field label={t('act.hour')}>
        <Select value={plan.hora} onChange={({ target }) => changePlan({ hora: Number(target.value) })}>
          {renderOptions(HOURS.map((hour) => [hour, formatHour(hour)]))}
        </Select>
      </Field>
      <Field label={t('act.file')}>
        <Select value={plan.archivo} onChange={({ target }) => changePlan({ archivo: target.value })}>
          {renderOptions({ pdf: 'PDF', xlsx: 'Excel' })}
        </Select>
      </Field>
      {isFiltered && <p className="col-span-full text-caption text-muted">{t('act.report_unfiltered')}</p>}
      <ChannelPicker
        required
        value={plan.canales}
        onChange={(canales) => {
          // The error about a missing channel belongs to the old choice, so it goes away as soon
          // as the choice changes.
          changePlan({ canales })
          action.dismiss()
        }}
      />
    </OneTimeForm>
  )
}
