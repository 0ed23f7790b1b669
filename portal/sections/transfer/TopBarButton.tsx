import type { ComponentProps } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import type { Icon } from '#locale/lineIcon.tsx'

type Props = ComponentProps<'button'> & { icon: Icon; caption: string; working?: boolean; inactive?: boolean }

/**
 * A button that shows only its icon where the top bar is narrow. While `inactive` it does nothing, but it keeps the
 * focus, which `disabled` would lose.
 */
export function TopBarButton({ icon: Icon, caption, working, inactive, onClick, ...props }: Props) {
  return (
    <ActionButton
      type="button"
      data-captioned=""
      variant="ghost"
      aria-label={caption}
      aria-busy={working}
      aria-disabled={inactive}
      onClick={inactive ? undefined : onClick}
      className="px-2 xl:px-2.5"
      {...props}
    >
      {working ? <InfinityLoader className="text-accent" /> : <Icon />}
      <span className="max-w-40 truncate md:max-[87.5rem]:hidden">{caption}</span>
    </ActionButton>
  )
}
