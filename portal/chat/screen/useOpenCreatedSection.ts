import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { asRecord, asText } from '#base/values.ts'
import { markAutoNavigated, openingSectionId, wasAutoNavigated } from '#conversations/autoNavigation.ts'
import { setComposerSuccessor } from '#conversations/composerBus.ts'
import type { ConversationState, MessagePart } from '#conversations/messageTypes.ts'
import { setSectionChat } from '#conversations/sectionChats.ts'
import { useStudio } from '#conversations/studio.ts'
import { loadDraft } from '#core/drafts.ts'
import { loadSectionPageCode } from '#sections/loadSectionPageCode.ts'

function getCreatedSectionId(part: MessagePart): string {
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
  return streaming && answer?.role === 'assistant' ? answer.parts.map(getCreatedSectionId).findLast(Boolean) : undefined
}

/**
 * Opens a section once, as soon as the agent has created it, and continues the conversation there. Does nothing if the
 * user sees the section in the chat's live preview or is writing a message. Outside the chat, pass the `draftId` of the
 * composer on screen.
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
    openingSectionId.set(sectionId)
    function open() {
      if (!isMounted()) return
      // Move the text that the user has typed until now to the section's composer.
      setComposerSuccessor(draftId, `seccion:${sectionId}`)
      void navigate(sectionPath)
    }
    // Load the section's page before opening it, so that the user can continue to read and write on this page in the
    // meantime.
    void loadSectionPageCode().then(open, open)
  }, [id, draftId, sectionId, pathname, navigate, isMounted])
}
