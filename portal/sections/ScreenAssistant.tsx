import { memo } from 'react'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useCurrentUser } from '#core/session.ts'
import { SCREEN_KEYS } from './assistant/refreshAfterWork.ts'
import { type AssistantProps, SectionAssistant } from './assistant/SectionAssistant.tsx'
import { useScreenConversation } from './assistant/useScreenConversation.ts'

type Props = {
  /** The screen's id for the assistant, under which it also describes what it shows (`useScreenDescription`). */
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
 * The assistant at the lower edge of a business screen. The screen's scrolling element must end with `pb-24` and an
 * `AssistantSpacer`. If `queryKeys` and `alsoRefresh` are constants, the assistant does not re-render while the user
 * types on the screen.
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
