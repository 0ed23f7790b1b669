/*
 * Runs the list in a browser against a fake server and uses it as a user would, mostly by
 * keyboard. Each test starts with `open`, which renders the rows and returns the recorded
 * announcements and helpers for decisions. A decision changes the row object that the list
 * response also refers to, so a refetch shows the new state. The tests then compare the order of
 * the cards, the focused card, the announcements and the requests sent.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleMatch } from '../samples.fixture.ts'
import { SettlementMatchesList } from './SettlementMatchesList.tsx'

const STATES = { confirmar: 'confirmado', rechazar: 'rechazado', deshacer: 'auto' } as const

const cards = () => [...document.querySelectorAll<HTMLElement>('[data-match-id]')]
const shownIds = () => cards().map(({ dataset }) => dataset.matchId)
const focusedId = () => document.activeElement?.getAttribute('data-match-id')
/**
 * Does nothing for an id that is not shown: `indexOf` gives -1, and there is no card at that
 * index.
 */
const focusCard = (id: string) => cards()[shownIds().indexOf(id)]?.focus()
const button = (name: string | RegExp) => page.getByRole('button', { name })

/** `server.wrapResponse` wraps the response to each decision, so that a test can delay it or make it fail. */
async function open(rows: SettlementMatch[]) {
  // The handlers read `wrapResponse` at the time of a request, so a test can replace it between
  // two decisions.
  const server = { wrapResponse: (work: () => unknown): unknown => work() }
  const decisions = rows.map((row) => [
    `PATCH /api/reconcile/matches/${row.id}`,
    ({ body }: RecordedRequest) =>
      server.wrapResponse(() => Object.assign(row, { estado: STATES[(body as { accion: MatchAction }).accion] })),
  ])
  const requests = fakeServer({ 'GET /api/reconcile/matches': rows, ...Object.fromEntries(decisions) })
  const said: string[] = []
  await renderScreen(<SettlementMatchesList announce={(text) => said.push(text.replaceAll('\u00a0', ' '))} />)
  await expect.poll(cards).not.toEqual([])
  /** Presses a key and returns the text that is announced afterwards. */
  async function decide(key: string) {
    // Counted before the key press, so that a quick announcement is not missed. The poll also
    // waits until no card is busy, so that the next key is not pressed during a decision.
    const before = said.length
    await userEvent.keyboard(key)
    await expect.poll(() => said.length > before && !document.querySelector('[aria-busy=true]')).toBe(true)
    return said.at(-1)
  }
  return { server, said, decide, sent: () => requests.filter(({ method }) => method === 'PATCH') }
}

test('while only matches to review are listed, focus stays at the same position after each decision, and ends on the filter', async () => {
  const { said, decide } = await open([
    sampleMatch('sure', { confianza: 'alta' }),
    ...[...'abc'].map((id) => sampleMatch(id)),
  ])
  // `sure` was sent first but comes last, because its high confidence means that it needs no
  // review.
  expect(shownIds()).toEqual(['a', 'b', 'c', 'sure'])
  await button('Para revisar (3)').click()
  expect(said).toEqual(['3 coincidencias · 3 para revisar'])

  // The arrow moves from `a` to `b`, at index 1. Confirming `b` leaves `a` and `c`, so index 1 is
  // now `c`. Rejecting `c` leaves nothing at index 1, so focus goes to the last card, `a`.
  await userEvent.keyboard('{Tab}{Tab}{Tab}{Tab}{ArrowDown}')
  expect(await decide('c')).toBe('Confirmaste la coincidencia 05/03/2026 · $ 1.200,50. Quedan 2 para revisar.')
  expect(focusedId()).toBe('c')
  expect(await decide('R')).toMatch(/^Rechazaste .* Queda 1 para revisar\.$/)
  expect(focusedId()).toBe('a')
  expect(await decide('c')).toMatch(/No quedan coincidencias para revisar\.$/)
  await expect.element(button('Para revisar')).toHaveFocus()
})

test('while all matches are listed, focus follows the decided card; keys that do not apply send nothing', async () => {
  const { decide, sent } = await open([sampleMatch('a'), sampleMatch('b')])
  focusCard('a')
  // `u` does not apply to an undecided match, and Alt+C is left to the browser. Only Enter has an
  // effect: it opens the detail.
  await userEvent.keyboard('u{Alt>}c{/Alt}{Enter}')
  await expect.element(page.getByRole('region', { name: 'Detalle de la coincidencia' })).toBeVisible()
  cards()[0]?.dispatchEvent(new KeyboardEvent('keydown', { key: 'c', repeat: true, bubbles: true }))
  // Tab moves to a button in the card, where `c` and `r` are ignored, but Escape still closes the
  // detail and End still moves to `b`.
  await userEvent.keyboard('{Tab}cr{Escape}{End}')
  expect([focusedId(), sent(), page.getByRole('region').elements()]).toEqual(['b', [], []])
  expect(cards()[0]?.parentElement?.querySelector('[tabindex="0"]')).toBeNull()

  // Once confirmed, `a` needs no review and is sorted behind `b`. Focus goes with it.
  await decide('{Home}c')
  expect([shownIds(), focusedId()]).toEqual([['b', 'a'], 'a'])
  // `r` is ignored because a confirmed match can only be undone, so just `u` sends a request.
  expect(await decide('ru')).toMatch(/^Deshiciste .* Quedan 2 /)
  expect(sent().map(({ body }) => body)).toEqual([{ accion: 'confirmar' }, { accion: 'deshacer' }])
})

test('while a decision is being sent no other can be, and focus stays where the user has moved it', async () => {
  const { server, decide, sent } = await open([...'abc'].map((id) => sampleMatch(id)))
  // Holds back the response to the first decision, so that `r` on card `c` is pressed while that
  // decision is still being sent.
  const { promise, resolve } = Promise.withResolvers<void>()
  server.wrapResponse = (work) => promise.then(work)
  focusCard('a')
  await userEvent.keyboard('c{End}r')
  // Orca drops the announcement if all cards change at the same time.
  expect(cards().filter((card) => card.ariaBusy === 'true')).toEqual([document.activeElement])
  const opacityOf = (card: HTMLElement) => getComputedStyle(card.querySelector('[aria-disabled]') ?? card).opacity
  await expect.poll(() => cards().map(opacityOf)).toEqual(['0.5', '0.5', '0.5'])
  // Shift does nothing in the list. It is pressed only to use `decide` for waiting, and before
  // `resolve`, so that the announcement is counted as new.
  const announced = decide('{Shift}')
  resolve()
  await announced
  expect([sent().length, focusedId()]).toEqual([1, 'c'])
})

test('a failed decision can be sent again, and one that only lost its response counts as done, in other tabs too', async () => {
  const { server, said } = await open([sampleMatch('a')])
  // A channel does not receive its own messages, but other channels of the same name do, even on
  // the same page. This one therefore acts as another tab.
  const otherTab = new BroadcastChannel('brivok.written')
  server.wrapResponse = errorResponse(500, 'No se guardó.')
  focusCard('a')
  await userEvent.keyboard('c')
  await expect.element(page.getByRole('alert')).toMatchTextContent('No se guardó.')
  expect(said).toEqual([])

  const heard = new Promise((hear) => otherTab.addEventListener('message', hear))
  // Runs the work and then answers with an error: the row is changed, but the client is not told.
  // The first failure above never ran the work.
  server.wrapResponse = (work) => work() && errorResponse(500)()
  await button('Reintentar').click()
  await heard
  otherTab.close()
  await expect.poll(() => said.join()).toMatch(/^Confirmaste/)
  await expect.poll(focusedId).toBe('a')
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test('the list loads fifty more at a time, restarts with a new search, and survives an invalid record', async () => {
  // Amounts from 0 to 57, so that the search for `$ 1.200` finds only the two other records, which
  // keep the sample's amount.
  const many = Array.from({ length: 58 }, (_, at) => sampleMatch(`m${at}`, { importe: at }))
  await open([
    sampleMatch('broken', { lados_a: undefined, lados_b: [null as never] }),
    sampleMatch('late', { dias: 4 }),
    ...many,
  ])
  await expect.element(page.getByText('Mostrando 50 de 60')).toBeVisible()
  await button('Mostrar más').click()
  expect(cards()).toHaveLength(60)

  // All 60 cards are shown before the first search. It gives 50 because a new search resets the
  // limit.
  for (const [search, count] of [
    ['nacion', 50],
    ['$ 1.200', 2],
    ['4 días después', 1],
  ] as const) {
    await page.getByRole('searchbox').fill(search)
    await expect.poll(() => cards().length).toBe(count)
  }
})
