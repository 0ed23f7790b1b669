import { useQuery } from '@tanstack/react-query'
import { Popover } from 'radix-ui'
import { clamp } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { NO_AUTO_FOCUS, POPUP_CLASS } from '#kit/dialogs/popup.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { useOpenOnHover } from './useOpenOnHover.ts'

const RING = { cx: 12, cy: 12, r: 9.75 }
const CIRCUMFERENCE = 2 * Math.PI * RING.r

/** Shows how full the conversation's memory is. Refetched when an answer begins and when it ends. */
export function ContextMeter({ conversationId, busy }: { conversationId: string; busy: boolean }) {
  const { data } = useQuery({
    queryKey: ['memoria', conversationId, busy],
    queryFn: () => apiClient.conversationMemory(conversationId),
    staleTime: 15_000,
    placeholderData: (previous, query) => (query?.queryKey[1] === conversationId ? previous : undefined),
  })
  return typeof data?.usada === 'number' ? <Meter used={clamp(data.usada, 0, 1)} /> : null
}

function Meter({ used }: { used: number }) {
  const t = useTexts(composerTexts)
  const { open, setOpen, hover } = useOpenOnHover()
  const percent = used < 0.1 ? Math.round(used * 1000) / 10 : Math.round(used * 100)
  const color = used > 0.9 ? 'text-bad' : 'text-muted'

  return (
    <Popover.Root open={open} onOpenChange={setOpen}>
      <Popover.Trigger asChild>
        <IconButton label={t('meter.label', { n: percent })} className="rounded-full [&_svg]:size-5" {...hover}>
          <svg
            aria-hidden="true"
            viewBox="0 0 24 24"
            className={`-rotate-90 fill-none stroke-3 stroke-current ${color}`}
          >
            <circle {...RING} opacity={0.22} />
            <circle
              {...RING}
              strokeLinecap={used ? 'round' : 'butt'}
              strokeDasharray={CIRCUMFERENCE}
              strokeDashoffset={CIRCUMFERENCE * (1 - used)}
              className="transition-[stroke-dashoffset] duration-500"
            />
          </svg>
        </IconButton>
      </Popover.Trigger>
      <Popover.Portal>
        <Popover.Content
          aria-label={t('meter.title')}
          side="top"
          align="end"
          sideOffset={8}
          collisionPadding={12}
          {...NO_AUTO_FOCUS}
          className={`${POPUP_CLASS} w-64 p-3.5`}
          {...hover}
        >
          <p className="flex justify-between gap-2 font-semibold text-compact">
            {t('meter.title')}
            <span className="figures">{`${percent} %`}</span>
          </p>
          <div
            role="progressbar"
            aria-label={t('meter.title')}
            aria-valuemin={0}
            aria-valuemax={100}
            aria-valuenow={percent}
            className={`my-2.5 h-1.5 rounded-full bg-current/18 ${color}`}
          >
            <div style={{ width: `${Math.max(2, used * 100)}%` }} className="h-full rounded-full bg-current" />
          </div>
          <p className="text-muted text-note">{t('meter.note')}</p>
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}
