import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { useHasPassed } from '#base/useHasPassed.ts'
import { appearanceCacheKey } from '#core/theme/AppearanceSync.tsx'
import { applyTheme, removeTheme } from '#core/theme/applyTheme.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { lastUser } from './lastUser.ts'

const SLOW_MS = 4000

/** In the colours of whoever was here last, so that a dark frame does not begin with a white flash. */
export function FrameSkeleton() {
  const t = useTexts(commonTexts)
  // On a dead network the session is asked for during a whole minute before the frame gives up.
  const slow = useHasPassed(SLOW_MS)
  useLayoutEffect(() => {
    const user = lastUser()
    if (!user) return
    applyTheme(localStore.get(appearanceCacheKey(user.org, user.userKey)))
    return removeTheme
  }, [])
  return (
    <>
      <PageSkeleton variant="shell" />
      {slow && (
        <p
          role="status"
          className="absolute inset-x-0 bottom-8 z-menu mx-auto w-fit rounded-full bg-surface px-4 py-2 text-muted shadow-float"
        >
          {t('c.conexion_lenta')}
        </p>
      )}
    </>
  )
}
