import { expect, test } from 'vitest'
import { asRecord } from '#base/values.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openPane } from '../../pane.fixture.tsx'
import { AnnouncementEditor } from './AnnouncementEditor.tsx'
import { ANNOUNCEMENT_DRAFTS } from './announcementDrafts.ts'

test('a saved announcement opens with local times and its audience, and choosing "Nuevo anuncio" keeps it open', async () => {
  const starts = new Date(2026, 2, 5, 22, 30).getTime()
  const saved = { ...ANNOUNCEMENT_DRAFTS[1], id: 'a-1', title: 'Cierre', published: true, starts, org: 9 }
  const { screen, button, writes } = await openPane(<AnnouncementEditor />, 'admin', {
    'GET /api/system/announcements': { announcements: [saved] },
    'PUT /api/system/announcements': ({ body }) => ({ ...asRecord(body), id: 'a-2' }),
  })
  async function choose(name: string) {
    await screen.getByRole('combobox', { name: 'Anuncio guardado' }).click()
    await screen.getByRole('option', { name }).click()
  }
  await choose('Cierre · Publicado')
  await expect.element(screen.getByLabelText('Desde (opcional)')).toHaveValue('05/03/2026')
  await expect.element(screen.getByLabelText('Desde: hora')).toHaveValue('22:30')
  await expect.element(screen.getByRole('combobox', { name: 'Audiencia' })).toMatchTextContent('Empresa 9')
  await choose('Nuevo anuncio')
  await screen.getByLabelText('Desde (opcional)').fill('')
  await screen.getByLabelText('Hasta (opcional)').fill('01/04/2026')
  await screen.getByLabelText('Hasta: hora').fill('08:05')
  await button('Guardar anuncio').click()
  await expect.element(screen.getByText('Anuncio publicado')).toBeVisible()
  expect(writes()[0]?.[1]).toEqual({ ...saved, starts: null, ends: new Date(2026, 3, 1, 8, 5).getTime() })
})

test('a second save updates the new announcement, with text typed during the first one, even if the list fails to load', async () => {
  const response = Promise.withResolvers<void>()
  const { screen, button, writes } = await openPane(<AnnouncementEditor />, 'admin', {
    'GET /api/system/announcements': errorResponse(500),
    'PUT /api/system/announcements': ({ body }) => response.promise.then(() => ({ ...asRecord(body), id: 'a-1' })),
  })
  await button('Guardar anuncio').click()
  await screen.getByLabelText('Título').fill('Novedades')
  response.resolve()
  await expect.element(screen.getByText('Borrador guardado')).toBeVisible()
  await expect.element(screen.getByRole('combobox', { name: 'Anuncio guardado' })).toMatchTextContent('Novedades')
  await button('Guardar anuncio').click()
  await expect.poll(() => writes()[1]?.[1]).toMatchObject({ id: 'a-1', title: 'Novedades' })
})

test('if the response to a new announcement is lost, it is not sent again: a warning shows, and the list offers it', async () => {
  const announcements: object[] = []
  const { screen, button } = await openPane(<AnnouncementEditor />, 'admin', {
    'GET /api/system/announcements': () => ({ announcements }),
    'PUT /api/system/announcements': ({ body }) => {
      announcements.push({ ...asRecord(body), id: 'a-1' })
      return errorResponse(502)()
    },
  })
  await button('Guardar anuncio').click()
  await expect.element(screen.getByRole('alert')).toMatchTextContent('Aun así, puede')
  await screen.getByRole('combobox', { name: 'Anuncio guardado' }).click()
  await expect.element(screen.getByRole('option', { name: /· Borrador$/ })).toBeVisible()
  expect(announcements).toHaveLength(1)
})
