import { expect, test } from 'vitest'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ErrorScreen } from './ErrorScreen.tsx'
import { reportPresentationProblem } from './presentationReport.ts'

test('a broken screen is reported until the server accepts the report, and only then tells the user about it', async () => {
  const requests = fakeServer({ 'POST /api/repair/presentation': () => ({ aceptado: requests.length > 1 || 'true' }) })
  expect(await reportPresentationProblem('screen', 'application')).toBe(false)

  const screen = await renderScreen(<ErrorScreen />)
  await expect.element(screen.getByText('Registramos el problema', { exact: false })).toBeVisible()
  expect(await reportPresentationProblem('screen', 'application')).toBe(true)
  expect(requests.map(({ body }) => body)).toEqual(Array(2).fill({ surface: 'screen', component: 'application' }))
})
