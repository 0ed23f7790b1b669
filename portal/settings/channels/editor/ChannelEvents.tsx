/*
 * Lets the user choose which events a channel is told about and, for the daily summary, at which
 * hour. It keeps no state: boxes and hour come from the draft, and each change goes back through
 * `onChange` as a partial draft with just the changed field.
 */
import { toggleItem } from '#base/values.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field, LABEL_CLASS } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { formatHour } from '#locale/formatDates.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { CHANNEL_EVENTS } from '../channelKinds.ts'
import type { ChannelDraft } from './channelDraft.ts'

/**
 * The hours 0 to 23, as the summary is set to a full hour.
 */
const HOURS = Array.from({ length: 24 }, (_, hour) => hour)

type Props = {
  draft: ChannelDraft
  /**
   * In Spanish these names come before the portal's own texts, which also fill in for a missing or
   * empty name.
   */
  eventNames: Record<string, string>
  onChange: (change: Partial<ChannelDraft>) => void
}

/**
 * Boxes come from `CHANNEL_EVENTS`, so a stored event outside that list has no box here.
 * Unchecking the summary hides the hour but leaves `hora_resumen` in the draft, so checking it
 * again brings the same hour back. A select reports its value as text, hence the `Number` around
 * it.
 */
export function ChannelEvents({ draft: { eventos, hora_resumen }, eventNames, onChange }: Props) {
  const t = useTexts(channelTexts)
  return (
    <fieldset className="flex min-w-0 flex-col gap-3">
      <legend className={`${LABEL_CLASS} mb-2`}>{t('ch.which')}</legend>
      <div className="flex flex-wrap gap-1.5">
        {CHANNEL_EVENTS.map((id) => (
          <Checkbox
            key={id}
            // The server sends these names in Spanish only.
            label={(t.language === 'es' && eventNames[id]) || t(`ch.ev_${id}`)}
            checked={eventos.includes(id)}
            onChange={() => onChange({ eventos: toggleItem(eventos, id) })}
            className="rounded-card border border-line px-3 py-1.25 text-compact has-checked:border-transparent has-checked:bg-accent-soft has-checked:text-accent"
          />
        ))}
      </div>
      {eventos.includes('resumen') && (
        <Field
          label={t('ch.daily_at')}
          className="flex-row flex-wrap items-center gap-2"
          labelClassName="self-center font-medium"
        >
          <Select
            className="field w-24"
            searchable={false}
            value={hora_resumen}
            onChange={({ target }) => onChange({ hora_resumen: Number(target.value) })}
          >
            {renderOptions(HOURS.map((hour) => [hour, formatHour(hour)]))}
          </Select>
        </Field>
      )}
    </fieldset>
  )
}
