import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { failing, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { VistaFrame } from './VistaFrame.tsx'

test("a page that the server refuses gives way to the server's words, and a retry asks for it anew", async () => {
  const seen = fakeServer({ 'GET /api/widgets/w/vista': failing(500, 'La vista falló.') })
  await renderScreen(<VistaFrame id="w" title="Vista" filtros={{ periodo: '7d' }} />)
  await expect.element(page.getByRole('alert')).toMatchTextContent('La vista falló.')
  expect(document.querySelector('iframe')).toBeNull()

  await page.getByRole('button', { name: 'Volver a intentar' }).click()
  await expect.poll(() => seen.map(({ query }) => String(query))).toEqual(['periodo=7d', 'periodo=7d&_r=1'])
})
