import { Tooltip } from 'radix-ui'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { POPUP_CLASS } from '#kit/dialogs/popup.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { useWorkingItems, type WorkingItem } from './useWorkingItems.ts'

const MIN_PROGRESS = 4

function WorkingList({ items }: { items: WorkingItem[] }) {
  return (
    <ul className="mt-2 grid gap-2 text-compact text-muted">
      {items.map(({ key, text, progress }) => (
        <li key={key} className="grid grid-cols-[auto_1fr] gap-x-2 gap-y-1.5">
          <InfinityLoader className="mt-px text-accent" />
          {text}
          {progress !== undefined && (
            <ProgressBar label={text} done={Math.max(MIN_PROGRESS, progress)} className="col-start-2 h-1" />
          )}
        </li>
      ))}
    </ul>
  )
}

/** The logo. While the assistant answers or data is being fetched, it pulses, and its tooltip says what is going on. */
export function LiveLogo({ size }: { size: number }) {
  const t = useTexts(navTexts)
  const items = useWorkingItems()
  if (!items.length) return <BrandLogo size={size} />
  return (
    <Tooltip.Root delayDuration={100}>
      <Tooltip.Trigger asChild>
        <div
          role="status"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard opens the tooltip by its focus
          tabIndex={0}
          aria-label={items.map(({ text }) => text).join('. ')}
          className="relative rounded-full"
        >
          <span className="absolute inset-0 animate-pulse rounded-full ring-4 ring-accent/25" />
          <BrandLogo size={size} />
        </div>
      </Tooltip.Trigger>
      <Tooltip.Portal>
        <Tooltip.Content side="right" align="start" sideOffset={10} className={`${POPUP_CLASS} w-72 p-3.5`}>
          <p className="font-semibold">{t('live.working')}</p>
          <WorkingList items={items} />
        </Tooltip.Content>
      </Tooltip.Portal>
    </Tooltip.Root>
  )
}
