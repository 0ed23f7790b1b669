import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { asRecord, asText } from '#base/values.ts'
import { markAutoNavigated, openingSection, wasAutoNavigated } from '#conversations/autoNavigation.ts'
import { replaceComposer } from '#conversations/composerBus.ts'
import type { ConversationState, MessagePart } from '#conversations/messageTypes.ts'
import { useArtifactPanel, useTaskWorkspace } from '#conversations/panels.ts'
import { setSectionChat } from '#conversations/sectionChats.ts'
import { getQueue } from '#conversations/sendQueue.ts'
import { useStudio } from '#conversations/studio.ts'
import { loadDraft } from '#core/drafts.ts'
import { fetchSectionPage } from '#sections/fetchSectionPage.ts'

function sectionOf(part: MessagePart): string {
  if (part.kind !== 'tool' || !part.ok) return ''
  const { id, seccion } = asRecord(part.result)
  if (part.name === 'crear_seccion') return asText(id)
  return part.name === 'instalar_plantilla' ? asText(asRecord(seccion).id) : ''
}

/** Returns the section that was created last in the answer being written. Sections of earlier answers do not count. */
function newestCreatedSection({ messages, streaming }: Pick<ConversationState, 'messages' | 'streaming'>) {
  const answer = messages.at(-1)
  return streaming && answer?.role === 'assistant' ? answer.parts.map(sectionOf).findLast(Boolean) : undefined
}

/**
 * Opens, once, the section that the agent has just created. The conversation continues in the section's assistant.
 * Does nothing while the user watches the section in the live preview, reads a file or a task beside the answer, or has
 * an unsent message: the answer has a link to the section. Outside the chat, `draftId` is that of the composer on
 * screen.
 */
export function useOpenCreatedSection(id: string, conversation: ConversationState, draftId = id) {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const watchedLive = useStudio(id)?.open && draftId === id
  const artifact = useArtifactPanel(id)
  const task = useTaskWorkspace(id)
  const section = watchedLive ? undefined : newestCreatedSection(conversation)
  const isMounted = useIsMounted()
  useEffect(() => {
    if (!section || wasAutoNavigated(id, section)) return
    const address = `/s/${encodeURIComponent(section)}`
    markAutoNavigated(id, section)
    if (address === pathname || artifact || task || loadDraft(draftId) || getQueue(id).items.length) return
    setSectionChat(section, id)
    openingSection.set(section)
    function open() {
      if (!isMounted()) return
      // Move the text that the user has typed here until now to the section's composer.
      replaceComposer(draftId, `seccion:${section}`)
      void navigate(address)
    }
    // Load the section's page first, so that the user can continue to read or write here until it can be shown.
    void fetchSectionPage().then(open, open)
  }, [id, draftId, section, artifact, task, pathname, navigate, isMounted])
}
