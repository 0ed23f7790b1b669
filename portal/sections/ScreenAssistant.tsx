import { memo } from 'react'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useCurrentUser } from '#core/session.ts'
import { SCREEN_KEYS } from './assistant/refetchAfterAgentChanges.ts'
import { type AssistantProps, SectionAssistant } from './assistant/SectionAssistant.tsx'
import { useScreenConversation } from './assistant/useScreenConversation.ts'

type Props = {
  /**
   * The id of this screen. Pass the same id to `useDescribeToAssistant`, so that the assistant knows what the screen
   * shows.
   */
  section: string
  titulo: string
  /** The queries to refetch after the assistant has changed data. By default, everything on screen. */
  queryKeys?: StaleKeys
  /** Further queries to refetch, in addition to `queryKeys` or their default. */
  alsoRefresh?: StaleKeys
}

function SectionAssistantHost(props: AssistantProps) {
  return <SectionAssistant {...props} {...useScreenConversation(props.storageKey)} />
}

/**
 * The assistant at the lower edge of a business screen. So that it never hides the end of the screen, the scrolling
 * element needs the class `pb-24` and an `AssistantSpacer` as its last child. Pass constants as `queryKeys` and
 * `alsoRefresh`, so that the assistant does not re-render while the user types on the screen.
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
