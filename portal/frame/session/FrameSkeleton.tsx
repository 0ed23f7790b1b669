import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { appearanceCacheKey } from '#core/theme/AppearanceSync.tsx'
import { applyTheme, removeTheme } from '#core/theme/applyTheme.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { lastUser } from './lastUser.ts'

/** In the colours of whoever was here last, so that a dark frame does not begin with a white flash. */
export function FrameSkeleton() {
  useLayoutEffect(() => {
    const user = lastUser()
    if (!user) return
    applyTheme(localStore.get(appearanceCacheKey(user.org, user.userKey)))
    return removeTheme
  }, [])
  return <PageSkeleton variant="shell" />
}
