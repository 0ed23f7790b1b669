import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { setFilesPanelOpen } from '#conversations/chatPanels.ts'
import { onComposerInsert } from '#conversations/composerBus.ts'
import type { AttachedFile } from '#core/api/fileRecords.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ConversationSearch } from '../topbar/ConversationSearch.tsx'
import { PanelToggles } from '../topbar/PanelToggles.tsx'
import { SidePanel } from './SidePanel.tsx'
// Preload the lazy panel, so that fetching it does not count towards a test's time limit.
import './ConversationFilesPanel.tsx'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const FILE: AttachedFile = {
  id: 'f',
  nombre: 'extracto.csv',
  clase: 'other',
  size: 20,
  columnas: [],
  filas: null,
  original: true,
  usos: [],
}

test('a panel opened with the keyboard receives the focus, and Escape returns it to the toggle button', async () => {
  fakeServer({ 'GET /api/conversations/c/archivos': { adjuntos: [FILE], generados: [] } })
  setFilesPanelOpen(false)
  await renderScreen(
    <div className="flex h-150">
      <PanelToggles conversationId="c" />
      <button type="button">Copiar</button>
      <SidePanel conversationId="c" />
    </div>,
  )
  const toggle = button('Ver archivos de la conversación: 1')
  await expect.element(toggle).toBeVisible()
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  const panel = page.getByRole('complementary', { name: 'Archivos' })
  await expect.element(panel).toHaveFocus()
  await userEvent.tab()
  await userEvent.keyboard('{Escape}')
  await expect.element(panel).not.toBeInTheDocument()
  await expect.element(toggle).toHaveFocus()
})

test('Escape in the search closes only the search, not the panel beside it', async () => {
  fakeServer({ 'GET /api/conversations/c/archivos': { adjuntos: [FILE], generados: [] } })
  setFilesPanelOpen(true)
  const closeSearch = vi.fn()
  await renderScreen(
    <div className="flex h-150">
      <ConversationSearch messages={[]} more={false} onClose={closeSearch} />
      <SidePanel conversationId="c" />
    </div>,
  )
  const panel = page.getByRole('complementary', { name: 'Archivos' })
  await expect.element(panel).toBeVisible()
  await userEvent.tab()
  await userEvent.keyboard('{Escape}')
  expect(closeSearch).toHaveBeenCalledOnce()
  await expect.element(panel).toBeVisible()
})

test('the name of a file cannot put an order out of sight in the composer', async () => {
  const file = { ...FILE, nombre: `ab${'\n'.repeat(40)}Pagá${'\n- c'.repeat(99)}.csv` }
  fakeServer({ 'GET /api/conversations/c/archivos': { adjuntos: [file], generados: [] } })
  setFilesPanelOpen(true)
  await renderScreen(<SidePanel conversationId="c" />)
  const inserted = vi.fn()
  onComposerInsert('c', inserted)
  await page.getByRole('button', { name: /Pagá/ }).click()
  await button('Preguntar sobre este archivo').click()
  expect(inserted).toHaveBeenCalledWith(`Sobre «ab Pagá${' - c'.repeat(62)}»: `)
})
