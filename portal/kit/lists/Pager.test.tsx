import { expect, test, vi } from 'vitest'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { Pager } from './Pager.tsx'

test.each([
  ['the first page', 1, 3, [2]],
  ['the last page', 3, 3, [2]],
  ['an empty list', 1, 0, []],
  ['a page that the list no longer has', 5, 2, [2]],
])('from %s, the buttons lead only to pages that exist', async (_, page, pages, reached) => {
  const onPage = vi.fn()
  const screen = await renderScreen(<Pager page={page} pages={pages} onPage={onPage} />)
  for (const name of ['Anterior', 'Siguiente']) await screen.getByRole('button', { name }).click({ force: true })
  expect(onPage.mock.calls.flat()).toEqual(reached)
})
