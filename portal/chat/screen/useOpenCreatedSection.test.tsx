import { expect, test } from 'vitest'
import { leaveComposer } from '#conversations/composerBus.ts'
import { getConversation } from '#conversations/conversationStore.ts'
import { newAnswer } from '#conversations/messageParts.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { closeArtifactPanel, openArtifactPanel } from '#conversations/panels.ts'
import { sectionChatHistory } from '#conversations/sectionChats.ts'
import { toAttachment } from '#core/chat/attachments.ts'
import { saveDraft } from '#core/drafts.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useOpenCreatedSection } from './useOpenCreatedSection.ts'

const created = (id: string, ok = true): MessagePart => ({ kind: 'tool', name: 'crear_seccion', ok, result: { id } })
const installed: MessagePart = {
  kind: 'tool',
  name: 'instalar_plantilla',
  ok: true,
  result: { seccion: { id: 'iva' } },
}

async function addressAfter(streaming: boolean, ...answers: MessagePart[][]) {
  const messages = answers.map((parts) => newAnswer({ parts }))
  function Screen() {
    useOpenCreatedSection('c1', { ...getConversation('c1'), messages, streaming })
    return null
  }
  const { router } = await renderScreen(<Screen />, { at: '/c/c1' })
  return router.state.location.pathname
}

test('only the newest section of the answer being written opens, only once, and never away from an unsent message or an open file', async () => {
  saveDraft('c1', 'Y además')
  expect(await addressAfter(true, [created('compras')])).toBe('/c/c1')
  saveDraft('c1', '')
  openArtifactPanel({ conversationId: 'c1', fileId: 'f1', nombre: 'ventas.xlsx' })
  expect(await addressAfter(true, [created('stock')])).toBe('/c/c1')
  closeArtifactPanel()
  expect(await addressAfter(true, [created('vieja')], [])).toBe('/c/c1')
  expect(await addressAfter(false, [created('ventas')])).toBe('/c/c1')

  const answer = [created('ventas'), installed, created('fallida', false)]
  expect(await addressAfter(true, answer)).toBe('/s/iva')
  expect(sectionChatHistory('iva')).toEqual(['c1'])
  expect(leaveComposer('c1', { text: '', files: [toAttachment(new File([], 'iva.csv'))] })).toBe('seccion:iva')
  expect(await addressAfter(true, answer)).toBe('/c/c1')
})
