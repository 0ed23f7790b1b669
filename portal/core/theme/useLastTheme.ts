import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { lastUser } from '../lastUser.ts'
import { appearanceCacheKey } from './AppearanceSync.tsx'
import { applyTheme, removeTheme } from './applyTheme.ts'

/**
 * Applies the last user's theme where there is no frame, so that a dark portal does not start or end with a white page.
 */
export function useLastTheme() {
  useLayoutEffect(() => {
    const user = lastUser()
    if (!user) return
    applyTheme(localStore.get(appearanceCacheKey(user.org, user.userKey)))
    return removeTheme
  }, [])
}
