import { useQuery } from '@tanstack/react-query'
import { toggleItem } from '#base/values.ts'
import type { Channel } from '#core/api/channelRecords.ts'
import { channelsQuery } from '#core/channelsQuery.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { LABEL_CLASS } from '#kit/fields/Field.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { useTexts } from '#locale/translate.ts'
import { SelectSkeleton } from './WidgetActionDialog.tsx'

/** `value` contains names instead of ids, because the server looks up a channel by its name. */
type Props = { value: string[]; onChange: (names: string[]) => void; required?: boolean }

function ChannelChips({ channels, value, onChange, required }: Props & { channels: Channel[] }) {
  const t = useTexts(widgetActionTexts)
  const active = channels.filter(({ activo }) => activo)
  if (!active.length) return <Warning>{t('act.no_channels')}</Warning>
  return (
    <div className="flex flex-wrap items-center gap-2">
      {active.map(({ id, nombre }) => (
        <ToggleChip key={id} tick pressed={value.includes(nombre)} onClick={() => onChange(toggleItem(value, nombre))}>
          {nombre}
        </ToggleChip>
      ))}
      {!required && <span className="text-caption text-muted">{t('act.all_if_none')}</span>}
    </div>
  )
}

export function ChannelPicker(props: Props) {
  const t = useTexts(widgetActionTexts)
  const channels = useQuery(channelsQuery)
  return (
    <fieldset className="col-span-full min-w-0">
      <legend className={`${LABEL_CLASS} mb-1.5`}>{t('act.channels')}</legend>
      <ScreenState query={channels} loading={<SelectSkeleton />} className="min-h-0 p-2">
        {({ canales }) => <ChannelChips {...props} channels={canales} />}
      </ScreenState>
      {/* Only administrators can load the list of channels. Other users can still create an alert, which then goes to
          all channels. */}
      {channels.isError && !props.required && (
        <p className="text-center text-caption text-muted">{t('act.all_if_none')}</p>
      )}
    </fieldset>
  )
}
