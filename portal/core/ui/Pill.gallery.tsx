import { useLanguage } from '#locale/language.ts'
import { JobStatusPill, Pill } from './Pill.tsx'

export const Tones = () => (
  <div className="flex flex-wrap gap-2">
    {(['neutral', 'accent', 'ok', 'warn', 'bad'] as const).map((tone) => (
      <Pill key={tone} tone={tone}>
        {tone}
      </Pill>
    ))}
  </div>
)

export function Jobs() {
  const language = useLanguage()
  return (
    <div className="flex flex-wrap gap-2">
      {['queued', 'running', 'done', 'failed', 'cancelled'].map((status) => (
        <JobStatusPill key={status} status={status} lang={language} />
      ))}
    </div>
  )
}
