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

/** Only the answer that is being written counts: the sections of earlier ones have had their moment. */
function newestCreatedSection({ messages, streaming }: Pick<ConversationState, 'messages' | 'streaming'>) {
  const answer = messages.at(-1)
  return streaming && answer?.role === 'assistant' ? answer.parts.map(sectionOf).findLast(Boolean) : undefined
}

/**
 * Takes the user, once, to the section that the agent has just made; the conversation goes on in its assistant.
 * Whoever watches it being built in the chat's live preview stays there. So does whoever reads a file or a task beside the
 * answer, or has written something that is not sent yet: the answer has a link to the section. Away from the chat,
 * `draftId` names the composer on screen.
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
      // What is written here by then goes along.
      replaceComposer(draftId, `seccion:${section}`)
      void navigate(address)
    }
    // Whoever reads or writes here goes on until the section can take its place.
    void fetchSectionPage().then(open, open)
  }, [id, draftId, section, artifact, task, pathname, navigate, isMounted])
}
