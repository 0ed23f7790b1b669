/*
 * Checks what one user leaves behind for the next on the same browser: running writes and typed
 * drafts. Both tests call the functions of `lastUser.ts` directly, against a fake server or the
 * real storage.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { localStore } from '#base/storage.ts'
import { put } from '#core/api/call.ts'
import { path } from '#core/api/path.ts'
import { runUserAction } from '#core/api/write.ts'
import { loadDraft, saveDraft } from '#core/drafts.ts'
import { LAST_USER_KEY } from '#core/lastUser.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { clearPreviousUserData, forgetLastUser, keepGuestTexts } from './lastUser.ts'

test('a write that is still running when the user signs out is not repeated in the account of the next user', async () => {
  const requests = fakeServer({ 'PUT /api/x': errorResponse(504) })
  const saving = runUserAction(() => put(path`/x`))
  // No `await` is needed: `forgetLastUser` stops the running writes before its first asynchronous
  // step, so the 504 finds the repetition already ruled out.
  void forgetLastUser()
  await expect(saving).rejects.toThrow()
  expect(requests).toHaveLength(1)
})

test.each([
  { who: 'the guest, who has left to create an account with Google', leave: keepGuestTexts, expected: 'CBU: 000…' },
  { who: 'somebody else, after the trial has expired', leave() {}, expected: '' },
])('what a guest has typed, if the next user is $who', ({ leave, expected }) => {
  localStore.setJson(LAST_USER_KEY, { userKey: 'invitado-1', org: 'Mi prueba', invitado: true })
  saveDraft('formulario:enlace-portal', 'CBU: 000…')
  leave()
  // No user on screen is passed, so only the mark set by `keepGuestTexts` can prove that the
  // stored guest is the one who now has an account.
  clearPreviousUserData(new QueryClient(), { userKey: 'ana', org: 'Tilos', invitado: false }, undefined)
  expect(loadDraft('formulario:enlace-portal')).toBe(expected)
})
