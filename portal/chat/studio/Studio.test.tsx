import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { mergeLiveStudioEvent, studioStore } from '#conversations/studio.ts'
import type { StudioEvent } from '#core/chat/streamEvents.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleWidget } from '#widgets/widgets.fixture.ts'
import { StudioSidePanel, StudioToggle } from './Studio.tsx'
// Preload the panel and the widgets, so that fetching them does not count towards a test's time limit.
import './SectionStudioPanel.tsx'

const LIVE = { conversationId: 'c', streaming: true }
const panel = page.getByRole('complementary', { name: 'Vista previa de la sección' })
const button = (name: string) => page.getByRole('button', { name, exact: true })
const sendStudioEvent = (fields: Partial<StudioEvent>) =>
  mergeLiveStudioEvent('c', {
    type: 'studio',
    fase: 'editando',
    accion: 'Armando',
    titulo: 'Pulso',
    actualizadoEn: 1,
    ...fields,
  })

async function openPreview() {
  sendStudioEvent({})
  await renderScreen(
    <div className="flex h-150 justify-end">
      <StudioToggle {...LIVE} />
      <StudioSidePanel {...LIVE} />
    </div>,
  )
  await expect.element(page.getByRole('tab', { name: 'Pulso' })).toBeVisible()
}

afterEach(async () => {
  studioStore.set(new Map())
  await page.viewport(1280, 800)
})

test('the preview changes from a picture to the section, and refetches it with each reload', async () => {
  let texto = 'Primera versión'
  fakeServer({
    'GET /api/board': [{ id: 's', titulo: 'Pulso', widgets: [sampleWidget('nota', 'Resumen')] }],
    'GET /api/widgets/w1/data': () => ({ texto }),
  })
  await openPreview()
  const [escritorio, movil] = ['data:image/png;base64,AAAA', 'data:image/png;base64,BBBB']
  sendStudioEvent({ accion: 'Boceto', captura: { escritorio, movil }, notas: ['Falta el total'] })
  await expect.element(panel.getByAltText('Pulso')).toHaveAttribute('src', escritorio)
  await button('Móvil').click()
  await expect.element(panel.getByAltText('Pulso')).toHaveAttribute('src', movil)

  sendStudioEvent({ accion: 'Widgets', seccionId: 's' })
  await expect.element(panel.getByText(texto)).toBeVisible()
  texto = 'Segunda versión'
  sendStudioEvent({ accion: 'Widgets', recargar: true })
  await expect.element(panel.getByText(texto)).toBeVisible()
  texto = 'Tercera versión'
  await button('Actualizar vista').click()
  await expect.element(panel.getByText(texto)).toBeVisible()

  await page.getByRole('tab', { name: 'Actividad' }).click()
  const lines = () =>
    panel
      .getByRole('listitem')
      .elements()
      .map(({ textContent }) => textContent)
  await expect.poll(lines).toEqual(['Falta el total', 'v3Widgets', 'v2Boceto', 'v1Armando'])
})

test('the panel can be resized by keyboard, is an overlay in a narrow window, and stays closed until the user reopens it', async () => {
  await openPreview()
  const edge = page.getByRole('separator', { name: 'Ajustar ancho del panel' })
  edge.element().focus()
  await userEvent.keyboard('{ArrowLeft}')
  await expect.element(panel).toHaveStyle({ width: '564px' })
  await edge.dblClick()
  await expect.element(panel).toHaveStyle({ width: '540px' })

  await button('Cerrar panel').click()
  sendStudioEvent({ accion: 'Sigo' })
  await expect.element(button('Ver diseño en vivo')).toHaveAttribute('aria-pressed', 'false')
  await page.viewport(800, 800)
  await button('Ver diseño en vivo').click()
  await expect.element(page.getByRole('dialog', { name: 'Vista previa de la sección' })).toBeVisible()
})
