import { Popover } from 'radix-ui'
import { useEffect } from 'react'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { NO_AUTO_FOCUS, POPUP_CLASS } from '#kit/dialogs/popup.ts'
import { MentionList, preloadLogos } from './MentionList.tsx'
import type { Mentions } from './useMentions.ts'

/** Shows the mention list above the surrounding card, or below it if there is no room above. */
export function MentionPopover({ mentions }: { mentions: Mentions }) {
  useEffect(() => runWhenIdle(preloadLogos), [])
  return (
    <Popover.Root open={mentions.open}>
      <Popover.Anchor className="pointer-events-none absolute inset-0" />
      <Popover.Portal>
        <Popover.Content
          role="presentation"
          side="top"
          align="start"
          sideOffset={8}
          collisionPadding={12}
          {...NO_AUTO_FOCUS}
          className={`${POPUP_CLASS} w-(--radix-popover-trigger-width) max-w-110`}
        >
          <MentionList mentions={mentions} />
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}
