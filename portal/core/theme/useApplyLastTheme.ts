import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { lastUser } from '../lastUser.ts'
import { appearanceCacheKey } from './AppearanceSync.tsx'
import { applyTheme, removeTheme } from './applyTheme.ts'

/**
 * Applies the last user's theme to pages that are shown instead of the portal, such as the loading page or an error
 * page. Otherwise a dark portal would begin or end with a white page.
 */
export function useApplyLastTheme() {
  useLayoutEffect(() => {
    const user = lastUser()
    if (!user) return
    applyTheme(localStore.get(appearanceCacheKey(user.org, user.userKey)))
    return removeTheme
  }, [])
}
