import { expect, test } from 'vitest'
import { openingSectionId } from '#conversations/autoNavigation.ts'
import {
  isTextOfStranger,
  moveUnsentToSuccessor,
  setComposerSuccessor,
  suggestComposerText,
} from '#conversations/composerBus.ts'
import { getConversation } from '#conversations/conversationStore.ts'
import { newAnswer } from '#conversations/messageParts.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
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

/** Returns the id of the section that opens automatically, if one does. */
async function openedSection(streaming: boolean, ...answers: MessagePart[][]) {
  const messages = answers.map((parts) => newAnswer({ parts }))
  function Screen() {
    useOpenCreatedSection('c1', { ...getConversation('c1'), messages, streaming })
    return null
  }
  openingSectionId.set(undefined)
  await renderScreen(<Screen />, { at: '/c/c1' })
  return openingSectionId.get()
}

test('only the newest section of the current answer opens, only once, and not while the user is writing', async () => {
  saveDraft('c1', 'Y además')
  expect(await openedSection(true, [created('compras')])).toBeUndefined()
  saveDraft('c1', '')
  expect(await openedSection(true, [created('vieja')], [])).toBeUndefined()
  expect(await openedSection(false, [created('ventas')])).toBeUndefined()

  const answer = [created('ventas'), installed, created('fallida', false)]
  expect(await openedSection(true, answer)).toBe('iva')
  expect(sectionChatHistory('iva')).toEqual(['c1'])
  const leave = () => moveUnsentToSuccessor('c1', { text: '', files: [toAttachment(new File([], 'iva.csv'))] })
  await expect.poll(leave).toBe('seccion:iva')
  expect(await openedSection(true, answer)).toBeUndefined()
})

test("a text of an assistant's page is still recognized after it has moved to a new section", () => {
  const text = 'Armá el informe de ventas'
  suggestComposerText('seccion:ventas', text)
  setComposerSuccessor('seccion:ventas', 'seccion:nueva')
  moveUnsentToSuccessor('seccion:ventas', { text: `${text} de mayo`, files: [] })
  expect(isTextOfStranger('seccion:nueva', `${text} de mayo`)).toBe(true)
})
