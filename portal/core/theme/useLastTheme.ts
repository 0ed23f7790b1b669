import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { lastUser } from '../lastUser.ts'
import { appearanceCacheKey } from './AppearanceSync.tsx'
import { applyTheme, removeTheme } from './applyTheme.ts'

/** Where no frame stands: the colours of whoever was here last, so that a dark one does not begin or end in white. */
export function useLastTheme() {
  useLayoutEffect(() => {
    const user = lastUser()
    if (!user) return
    applyTheme(localStore.get(appearanceCacheKey(user.org, user.userKey)))
    return removeTheme
  }, [])
}
