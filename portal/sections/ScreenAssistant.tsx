import { memo } from 'react'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useCurrentUser } from '#core/session.ts'
import { SCREEN_KEYS } from './assistant/refreshAfterWork.ts'
import { type DockProps, SectionAssistant } from './assistant/SectionAssistant.tsx'
import { useScreenConversation } from './assistant/useScreenConversation.ts'

type Props = {
  /** The screen's word, under which it also describes what it shows (`useScreenDescription`). */
  section: string
  titulo: string
  /** What goes stale when the assistant writes. Without them, whatever is on screen does. */
  queryKeys?: StaleKeys
  /** Goes stale too, beside `queryKeys` or their default. */
  alsoRefresh?: StaleKeys
}

function SectionAssistantHost(props: DockProps) {
  return <SectionAssistant {...props} {...useScreenConversation(props.storageKey)} />
}

/**
 * The assistant at the foot of a business screen. End the screen's scrolling box with `pb-24` and a `DockSpacer`.
 * With constant keys it is not drawn again for what is typed on the screen.
 */
export const ScreenAssistant = memo(function ScreenAssistant({ section, titulo, queryKeys, alsoRefresh = [] }: Props) {
  const user = useCurrentUser()
  if (!user) return null
  const storageKey = `native:${user.org ?? ''}:${user.username}:${section}`
  return (
    <SectionAssistantHost
      key={storageKey}
      storageKey={storageKey}
      contextKey={section}
      titulo={titulo}
      queryKeys={[...(queryKeys ?? SCREEN_KEYS), ...alsoRefresh]}
      refreshesScreen={!queryKeys}
    />
  )
})
