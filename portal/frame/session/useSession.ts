import { type Query, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { localStore } from '#base/storage.ts'
import { AuthRequired, onUnauthorised } from '#core/api/errors.ts'
import { type FrameUser, lastUser } from '#core/lastUser.ts'
import { authStatusQuery, infoQuery, meQuery } from '#core/session.ts'
import { SESSION_HINT_KEY } from '#core/sessionHint.ts'
import { activeLeaveChecks } from '#kit/fields/useLeaveCheck.ts'
import { followCompanySwitches, hasSwitchedClients } from '#kit/topbar/sessionChanges.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { onChangeInOtherTab, resetForNewUser } from './lastUser.ts'
import { useClientChange } from './useClientChange.ts'
import { useRemoveInaccessibleData } from './useRemoveInaccessibleData.ts'

const CHECK_MS = 60_000

/**
 * Another tab may move the session to another company, whose name must not stand over the previous one's figures, nor
 * over its data in a form: all is read from nothing, unless that could close a half-filled form. This waits until it is
 * known whether the frame goes down and keeps it.
 */
function useRefetchOnCompanyChange(company: string | undefined, isClientUnknown: boolean) {
  const cache = useQueryClient()
  const shown = useRef(company)
  const isStale = useRef(false)
  useEffect(() => {
    // There and back is a change too: what was read in between is the other's.
    if (shown.current && company && shown.current !== company) isStale.current = true
    shown.current = company
    if (isClientUnknown || !isStale.current) return
    isStale.current = false
    // What is pending has been emptied by a change in this tab.
    const predicate = ({ queryKey, state }: Query) => queryKey[0] !== 'me' && state.status !== 'pending'
    void (activeLeaveChecks().length ? cache.invalidateQueries({ predicate }) : cache.resetQueries({ predicate }))
  }, [cache, company, isClientUnknown])
}

type Session = { state: 'checking' } | { state: 'unreachable'; retry(): void } | { state: 'open'; user: FrameUser }

/**
 * Once a session is open, only its loss ends it: an outage leaves the frame, and what is typed in it, standing.
 *
 * Four signals make it ask the server anew who is signed in, and only the answer decides: a 401 to any request; the
 * storage, when another tab signs in or out; that tab's word that the session moves to another company, which rests the
 * frame until the answer; and each minute, for what was changed on another device.
 */
export function useSession(): Session {
  const cache = useQueryClient()
  const { data: me, error, isFetching, refetch } = useQuery({ ...meQuery, refetchInterval: CHECK_MS })
  useQuery({ ...infoQuery, enabled: me !== undefined })
  const [admitted, setAdmitted] = useState<FrameUser>()
  const lost = error instanceof AuthRequired && !isFetching
  const userKey = me && (me.username || 'default')
  const org = me?.org ?? ''
  const invitado = me?.invitado === true

  // The 401 to this very question arrives while it is being asked, and so asks nothing more.
  useEffect(() => onUnauthorised(() => void refetch({ cancelRefetch: false })), [refetch])
  useEffect(() => onChangeInOtherTab(() => void refetch()), [refetch])
  useEffect(() => followCompanySwitches(cache), [cache])
  const clientChange = useClientChange()
  const isNewName = admitted !== undefined && admitted.org !== org
  // Only for somebody who changes clients may another one stand under a new name: else the workspace was renamed.
  const hasClients = hasSwitchedClients(me?.username)
  useRefetchOnCompanyChange(me && `${hasClients ? org : ''}:${me.empresa ?? ''}`, isNewName || clientChange.isChecking)
  useRemoveInaccessibleData(me)

  useEffect(() => {
    if (!lost) return
    const signedOutElsewhere = admitted && !lastUser()
    const setupRequired = Boolean(cache.getQueryData(authStatusQuery.queryKey)?.setup_required)
    sessionEndStore.set(signedOutElsewhere ? { of: 'user' } : { of: 'session', setupRequired, open: Boolean(admitted) })
  }, [lost, cache, admitted])

  // The screens of a new user are drawn only after this, so they never read what the previous one left.
  useEffect(() => {
    if (!userKey || (admitted?.userKey === userKey && admitted.org === org && admitted.invitado === invitado)) return
    const user = { userKey, org, invitado }
    const previous = admitted ?? lastUser()
    if (previous?.userKey === userKey && previous.org && previous.org !== org)
      clientChange.check(previous.org, hasClients)
    resetForNewUser(cache, user, previous)
    localStore.set(SESSION_HINT_KEY, '1')
    setAdmitted(user)
  }, [cache, admitted, userKey, org, invitado])

  if (admitted && admitted.userKey === userKey) return { state: 'open', user: admitted }
  return !me && error && !(error instanceof AuthRequired)
    ? { state: 'unreachable', retry: refetch }
    : { state: 'checking' }
}
