import { useQuery } from '@tanstack/react-query'
import type { FormEvent } from 'react'
import { asRecord, parseJson } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Fields } from '#core/api/commonRecords.ts'
import { createRowFetcher } from '#core/api/concurrentChanges.ts'
import type { JobSchedule, Platform, PlatformParam } from '#core/api/platformRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { schedulesQuery } from '../connections/queries.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { SMALL_STATE } from '../parts/smallStates.tsx'

const PARAMS_OF_EACH_RUN = ['desde', 'hasta', 'modo', 'cuenta']
const TRANSLATED_OPTIONS = ['dias_futuros', 'incluir_modo', 'incluir_futuros'] as const

function OptionField({
  name,
  param,
  value,
  onChange,
}: {
  name: string
  param: PlatformParam
  value: unknown
  onChange: (value: unknown) => void
}) {
  const t = useTexts(connectionTexts)
  const translatedOption = TRANSLATED_OPTIONS.find((known) => known === name)
  const label = translatedOption ? t(`conn.${translatedOption}`) : name
  if (param.type === 'boolean') {
    const bold = <span className="font-semibold text-compact">{label}</span>
    return <Checkbox label={bold} hint={param.description} checked={(value ?? true) === true} onChange={onChange} />
  }
  const text = String(value ?? '')
  return (
    <Field label={label} hint={param.description}>
      {param.enum ? (
        <Select value={text} onChange={({ target }) => onChange(target.value || null)} className="field max-w-60">
          <option value="">{t('conn.automatic')}</option>
          {param.enum.map((choice) => (
            <option key={choice} value={choice}>
              {choice}
            </option>
          ))}
        </Select>
      ) : (
        <NumberInput
          min={1}
          max={31}
          placeholder="7"
          value={text ? Number(text) : null}
          onChange={onChange}
          className="w-24"
        />
      )}
    </Field>
  )
}

const parseOptions = (schedule?: JobSchedule): Fields => asRecord(parseJson(schedule?.params))

function OptionsForm({ schedule, options }: { schedule: JobSchedule; options: [string, PlatformParam][] }) {
  const t = useTexts(connectionTexts)
  const action = useAction()
  const { values, changed, field, mergeWithNewest, restart } = useDraft(parseOptions(schedule), {
    name: `opciones:${schedule.id}`,
  })

  function change(name: string, value: unknown) {
    field(name).onChange(value)
    action.dismiss()
  }

  async function save(event: FormEvent) {
    event.preventDefault()
    if (!changed) return
    async function send() {
      const fetchSchedule = createRowFetcher(schedule.id, apiClient.schedules)
      const params = await mergeWithNewest(async () => parseOptions(await fetchSchedule()))
      await apiClient.updateSchedule(schedule.id, params)
      restart({})
    }
    await action.run(send, { notice: t('conn.options_saved'), refresh: ['schedules'] })
  }

  return (
    <PaneCard title={t('conn.options')}>
      <form onSubmit={save} className="flex flex-col gap-4">
        {options.map(([name, param]) => (
          <OptionField
            key={name}
            name={name}
            param={param}
            value={values[name]}
            onChange={(value) => change(name, value)}
          />
        ))}
        {/* Hide the error if the stored options equal the typed ones: the save worked, but its response was lost. */}
        <ActionLine error={changed ? action.error : undefined} notice={action.notice} />
        <Button type="submit" aria-disabled={!changed || action.busy} className="self-start">
          {t('conn.save_options')}
        </Button>
      </form>
    </PaneCard>
  )
}

export function ScheduleOptionsForm({ connector }: { connector: Platform }) {
  const t = useTexts(connectionTexts)
  const schedules = useQuery(schedulesQuery)
  const options = Object.entries(connector.params ?? {}).filter(([name]) => !PARAMS_OF_EACH_RUN.includes(name))
  if (!options.length) return null
  return (
    <ScreenState query={schedules} loading={null} failed={t('conn.schedules_unread')} className={SMALL_STATE}>
      {(list) => {
        const schedule = list.find(({ platform }) => platform === connector.platform)
        return schedule && <OptionsForm schedule={schedule} options={options} />
      }}
    </ScreenState>
  )
}
