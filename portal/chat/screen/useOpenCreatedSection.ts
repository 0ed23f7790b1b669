import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { asRecord, asText } from '#base/values.ts'
import { markAutoNavigated, openingSection, wasAutoNavigated } from '#conversations/autoNavigation.ts'
import { setComposerSuccessor } from '#conversations/composerBus.ts'
import type { ConversationState, MessagePart } from '#conversations/messageTypes.ts'
import { setSectionChat } from '#conversations/sectionChats.ts'
import { useStudio } from '#conversations/studio.ts'
import { loadDraft } from '#core/drafts.ts'
import { fetchSectionPage } from '#sections/fetchSectionPage.ts'

function createdSectionId(part: MessagePart): string {
  if (part.kind !== 'tool' || !part.ok) return ''
  const { id, seccion } = asRecord(part.result)
  if (part.name === 'crear_seccion') return asText(id)
  return part.name === 'instalar_plantilla' ? asText(asRecord(seccion).id) : ''
}

/**
 * Returns the id of the section that was created last in the answer being written. Sections of earlier answers do not
 * count.
 */
function newestCreatedSectionId({ messages, streaming }: Pick<ConversationState, 'messages' | 'streaming'>) {
  const answer = messages.at(-1)
  return streaming && answer?.role === 'assistant' ? answer.parts.map(createdSectionId).findLast(Boolean) : undefined
}

/**
 * Opens, once, the section that the agent has just created. The conversation continues in the section's assistant.
 * Does nothing while the user watches the section in the live preview or is writing the next message: the answer has a
 * link to the section. Outside the chat, `draftId` is that of the composer on screen.
 */
export function useOpenCreatedSection(id: string, conversation: ConversationState, draftId = id) {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const isPreviewOpen = useStudio(id)?.open && draftId === id
  const sectionId = isPreviewOpen ? undefined : newestCreatedSectionId(conversation)
  const isMounted = useIsMounted()
  useEffect(() => {
    if (!sectionId || wasAutoNavigated(id, sectionId)) return
    const sectionPath = `/s/${encodeURIComponent(sectionId)}`
    markAutoNavigated(id, sectionId)
    if (sectionPath === pathname || loadDraft(draftId)) return
    setSectionChat(sectionId, id)
    openingSection.set(sectionId)
    function open() {
      if (!isMounted()) return
      // Move the text that the user has typed here until now to the section's composer.
      setComposerSuccessor(draftId, `seccion:${sectionId}`)
      void navigate(sectionPath)
    }
    // Load the section's page first, so that the user can continue to read or write here until it can be shown.
    void fetchSectionPage().then(open, open)
  }, [id, draftId, sectionId, pathname, navigate, isMounted])
}
