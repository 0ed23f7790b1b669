/*
 * Runs the session hook in a real browser page against a fake server, and plays the part of other
 * tabs by changing the storage, the server's answers or the events by hand. A test usually waits
 * for the first open state, changes what the server or the storage says, makes the tab look again,
 * and then checks the state, the cached data or the session end. The storage and `sessionEndStore`
 * are shared with the code under test, so leftovers of one step could satisfy the next check.
 */
import { QueryClient, useQuery } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { localStore } from '#base/storage.ts'
import { createQueueActions, getSendQueue } from '#conversations/sendQueue.ts'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { switchFirmCompany } from '#kit/topbar/sessionChanges.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { clearPreviousUserData } from './lastUser.ts'
import { SessionEndHandler } from './SessionEndHandler.tsx'
import { useSession } from './useSession.ts'

/**
 * Prints the bare state, so that the tests can wait for words such as `open` and `checking`.
 */
const Session = () => <p>{useSession().state}</p>

test('after a quick switch to another client and back, no data of the other client remains', async () => {
  localStore.set('brivok.con-clientes.ana', '1')
  let org = 'Tilos'
  // The list of clients stays unanswered until the name has changed twice, which keeps the first
  // check from finishing in between.
  const firm = Promise.withResolvers<object>()
  fakeServer({ 'GET /api/auth/me': () => ({ username: 'ana', org }), 'GET /api/estudio': () => firm.promise })
  function Figures() {
    const enabled = useSession().state === 'open'
    return <p>{useQuery({ queryKey: ['invoicing'], queryFn: async () => `Ventas de ${org}`, enabled }).data}</p>
  }
  const { cache } = await renderScreen(<Figures />)
  const expectVisible = (text: string) => expect.element(page.getByText(text)).toBeVisible()
  await expectVisible('Ventas de Tilos')

  org = 'Ribera'
  await cache.refetchQueries()
  await expectVisible('Ventas de Ribera')
  org = 'Tilos'
  // Refetches only the user's record, so the figures of Ribera are still cached when the name is
  // Tilos again.
  await cache.refetchQueries({ queryKey: ['me'] })
  // The only client listed is the current one, so the check finds no former client and ends no
  // session. The figures of Ribera must go even so.
  firm.resolve({ empresas: [{ org_id: 1, nombre: org, actual: true }] })
  await expectVisible('Ventas de Tilos')
})

test('a user whose record has no name gets in without the text of others, and keeps their own on a refetch', async () => {
  const draft = 'brivok.draft.new'
  const open = () => expect.element(page.getByText('open')).toBeVisible()
  let me: object = { org: 'Tilos' }
  fakeServer({ 'GET /api/auth/me': () => me })
  // Neither stored key may save the draft: with nobody on screen, even the same key does not prove
  // that it is the same person.
  for (const userKey of ['ana', 'default']) {
    localStore.setJson('brivok.last-user', { userKey, org: 'Tilos' })
    localStore.set(draft, 'De otra persona')
    const { unmount } = await renderScreen(<Session />)
    await open()
    expect(localStore.get(draft)).toBeNull()
    await unmount()
  }

  me = { username: 'eva', org: 'Tilos' }
  const { cache, unmount } = await renderScreen(<Session />)
  await open()
  localStore.set(draft, 'De Eva')
  // The record loses its name while Eva is on screen and still stored, so `userKeyOf` keeps her
  // key and the draft counts as her own.
  me = { org: 'Tilos' }
  await cache.refetchQueries({ queryKey: ['me'] })
  // `open` was already visible before the refetch, so a frame is awaited to give the effects time
  // to do any damage.
  await new Promise(requestAnimationFrame)
  await open()
  expect(localStore.get(draft)).toBe('De Eva')
  // While it is mounted, it could store this user again after the storage was cleared for the next test.
  await unmount()
})

test('if the user has signed out in another tab, the back button shows no data, even without a network', async () => {
  let respond: () => unknown = () => ({ username: 'ana' })
  fakeServer({ 'GET /api/auth/me': () => respond() })
  await renderScreen(<Session />)
  await expect.element(page.getByText('open')).toBeVisible()

  respond = () => Promise.reject(new TypeError('Failed to fetch'))
  // A removal fires no `storage` event in the window that makes it, so the page has to notice the
  // missing user when it is shown again.
  localStore.remove('brivok.last-user')
  // Browsers send `pageshow` with `persisted` set when they restore a page from the back/forward
  // cache, with its old state intact.
  dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  await expect.element(page.getByText('checking')).toBeVisible()
})

test('after a lost session, the chat is kept for the same user, but not if another tab signs in somebody else', async () => {
  const storeUserInOtherTab = (userKey: string, org: string) => {
    localStore.setJson('brivok.last-user', { userKey, org })
    // Browsers report a storage change only to other documents, so the event has to be dispatched
    // here by hand.
    dispatchEvent(new StorageEvent('storage', { key: 'brivok.last-user' }))
  }
  const queue = createQueueActions('c1')
  const queuedTexts = () => getSendQueue('c1').items.map(({ text }) => text)
  const loseSession = () => renderScreen(<SessionEndHandler sessionEnd={{ kind: 'session', setupRequired: false }} />)

  localStore.setJson('brivok.last-user', { userKey: 'ana', org: 'Tilos' })
  queue.add('De Ana')
  await loseSession()
  // Only the key of the user is compared, so another company for Ana leaves her queue alone.
  storeUserInOtherTab('ana', 'Ribera')
  expect(queuedTexts()).toEqual(['De Ana'])
  storeUserInOtherTab('eva', 'Tilos')
  expect(queuedTexts()).toEqual([])

  await loseSession()
  // The watch begun by the second lost session remembers Eva, the last user stored. Signing in Leo
  // has to stop it: otherwise the next storage event would compare `leo` with `eva` and empty
  // Leo's own queue.
  clearPreviousUserData(new QueryClient(), { userKey: 'leo', org: 'Tilos', invitado: false }, undefined)
  queue.add('De Leo')
  storeUserInOtherTab('leo', 'Ribera')
  expect(queuedTexts()).toEqual(['De Leo'])
})

test('whoever returns to a tab sees the account that somebody else has opened since', async () => {
  let username = 'ana'
  fakeServer({ 'GET /api/auth/me': () => ({ username }) })
  function UserOnScreen() {
    const session = useSession()
    return session.state === 'open' && <p>{session.user.userKey}</p>
  }
  // With this default off, the new account appears only if the user's record is refetched
  // regardless of it.
  const cache = new QueryClient({ defaultOptions: { queries: { refetchOnWindowFocus: false } } })
  await renderScreen(<UserOnScreen />, { cache })
  await expect.element(page.getByText('ana')).toBeVisible()
  username = 'eva'
  dispatchEvent(new Event('visibilitychange'))
  // Each tab fetches its user once a minute anyway, so do not wait that long.
  await expect.element(page.getByText('eva'), { timeout: 30_000 }).toBeVisible()
})

test('when another tab switches the client for the first time, nothing is refetched before the switch is done', async () => {
  let name = 'Eva'
  let fetches = 0
  fakeServer({ 'GET /api/auth/me': () => ({ username: 'eva', org: 'Tilos', name }) })
  function Figures() {
    const session = useSession()
    // This query is never disabled, so a refetch of all data would raise the counter to 2.
    useQuery({ queryKey: ['invoicing'], queryFn: async () => ++fetches })
    return <p>{session.state}</p>
  }
  const { cache } = await renderScreen(<Figures />)
  await expect.element(page.getByText('open')).toBeVisible()

  localStore.set('brivok.con-clientes.eva', '1')
  // The company stays the same and only the name differs, which is enough for React Query to hand
  // out a new record.
  name = 'Eva Sosa'
  await cache.refetchQueries({ queryKey: ['me'] })
  await new Promise(requestAnimationFrame)
  expect(fetches).toBe(1)
})

test('a tab follows a change of client while the server cannot list the clients, but not by an outdated list', async () => {
  let org = 'Tilos'
  // Answers as a server whose current client is Tilos, whatever the switch below asks for.
  const listClients = (): object => ({
    empresas: [
      { org_id: 1, nombre: 'Tilos', actual: true },
      { org_id: 2, nombre: 'Ribera' },
    ],
  })
  let firm = listClients
  fakeServer({
    'GET /api/auth/me': () => ({ username: 'ana', org }),
    'GET /api/estudio': () => firm(),
    'POST /api/estudio/cambiar': {},
  })
  const { cache } = await renderScreen(<Session />)
  await expect.element(page.getByText('open')).toBeVisible()
  // This happens in another tab, so this one does not know yet.
  await switchFirmCompany(cache, 2)
  // Clears the end that a switch may have left, so that the poll below can only see the one set by
  // the check.
  sessionEndStore.set(null)

  // The server fails, but the stored list has Ribera as the current client, as the session now
  // does. It is therefore used: Tilos (1) is the former client and Ribera (2) the new one.
  firm = errorResponse(500)
  org = 'Ribera'
  await cache.refetchQueries({ queryKey: ['me'] })
  await expect.poll(sessionEndStore.get).toEqual({ kind: 'company', from: '1', to: '2', inOtherTab: true })
  // The session end is set while the switch is still running, so wait for its end before starting
  // the next one.
  await expect.poll(isSwitchingCompany.get).toBe(false)
  sessionEndStore.set(null)

  // A new session begins in the first client again, but the stored list still has the second as the current one.
  org = 'Tilos'
  // The stored list names Ribera as current but the session says Tilos, so the list is rejected
  // and the check stays pending.
  await cache.refetchQueries({ queryKey: ['me'] })
  await expect.poll(isSwitchingCompany.get).toBe(true)
  // Once the server answers again, its own list decides, and the direction is reversed: from 2 to
  // 1.
  firm = listClients
  await expect.poll(sessionEndStore.get).toEqual({ kind: 'company', from: '2', to: '1', inOtherTab: true })
})
