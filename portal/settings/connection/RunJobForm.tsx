import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Platform } from '#core/api/platformRecords.ts'
import { jobsQuery } from '#core/queries.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { PlayIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { JobProgressCard } from '#messages/jobs/JobProgressCard.tsx'
import { accountsQuery } from '../connections/queries.ts'
import { removeEmptyValues } from './usePlatformAccounts.ts'

/**
 * Parameters that this form does not offer. `modo` cannot be chosen in the settings. `dias_futuros` is an option of the
 * schedule, as are all boolean parameters.
 */
const PARAMS_WITHOUT_INPUT = ['modo', 'dias_futuros']

export function RunJobForm({ connector: { platform, params, conectada, credentials } }: { connector: Platform }) {
  const t = useTexts(connectionTexts)
  const accounts = useQuery(accountsQuery(platform)).data ?? []
  const earlierRuns = useQuery(jobsQuery).data
  const action = useAction()
  const { values, change, restart } = useDraft<Record<string, string>>({}, { name: `traer:${platform}` })
  const [jobId, setJobId] = useState<string>()
  const shownParams = Object.entries(params ?? {}).filter(
    ([name, { type }]) => type !== 'boolean' && !PARAMS_WITHOUT_INPUT.includes(name),
  )
  const setParam = (name: string, value: string) => change({ [name]: value })
  const labelOf = (name: string) => (name === 'desde' ? t('conn.from') : name === 'hasta' ? t('conn.until') : name)

  function start(event: FormEvent) {
    event.preventDefault()
    async function send() {
      setJobId((await apiClient.runJob(platform, removeEmptyValues(values), earlierRuns)).job_id)
      restart({})
    }
    void action.run(send, { refresh: ['jobs'] })
  }

  return (
    <>
      <form onSubmit={start} className="flex flex-col gap-4">
        {!credentials.some(({ desafio }) => desafio) && <p className="text-compact text-muted">{t('conn.run_hint')}</p>}
        {accounts.length > 1 && (
          <Field label={t('conn.account')}>
            <Select value={values.cuenta ?? ''} onChange={({ target }) => setParam('cuenta', target.value)}>
              <option value="">{t('conn.all_accounts')}</option>
              {renderOptions(accounts.map(({ cuenta, nombre }) => [cuenta, nombre]))}
            </Select>
          </Field>
        )}
        <div className="grid grid-cols-2 gap-3 empty:hidden">
          {shownParams.map(([name, { description, required }]) => (
            <Field key={name} label={labelOf(name)} required={required}>
              {description?.includes('YYYY-MM-DD') ? (
                <DateInput value={values[name]} onChange={({ target }) => setParam(name, target.value)} />
              ) : (
                <TextInput value={values[name]} onChange={(text) => setParam(name, text)} />
              )}
            </Field>
          ))}
        </div>
        <ActionLine error={action.error} />
        <div>
          <Button type="submit" variant="dark" disabled={!conectada} aria-disabled={action.busy || undefined}>
            <PlayIcon />
            {t('conn.run_now')}
          </Button>
          {!conectada && <p className="mt-2 text-muted text-note">{t('conn.run_first')}</p>}
        </div>
      </form>
      {jobId && (
        <div key={jobId} ref={bringIntoView} className="min-h-32">
          <JobProgressCard id={jobId} />
        </div>
      )}
    </>
  )
}
