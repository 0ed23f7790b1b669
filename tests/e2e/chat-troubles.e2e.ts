import { expect, test } from 'vitest'
import { chatOn } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('the first screen needs no transcript, and one whose code did not arrive is fetched again', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page } = portal
  const chat = chatOn(page)
  await page.route('**/ConversationView-*.js*', (route) => route.abort())
  await page.goto('/')
  await chat.send('Gracias')
  await chat.button('Volver a intentar').waitFor()
  await page.unrouteAll()
  await chat.button('Volver a intentar').click()
  await chat.shows('De nada.')
  expect(portal.pageErrors).toEqual([])
})
