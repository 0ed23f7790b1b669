import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { appearanceCacheKey } from '#core/theme/AppearanceSync.tsx'
import { applyTheme, removeTheme } from '#core/theme/applyTheme.ts'
import { lastUser } from './lastUser.ts'

/** While nobody is let in yet: the colours of whoever was here last, so that a dark frame does not begin with a white flash. */
export function useLastTheme() {
  useLayoutEffect(() => {
    const user = lastUser()
    if (!user) return
    applyTheme(localStore.get(appearanceCacheKey(user.org, user.userKey)))
    return removeTheme
  }, [])
}
