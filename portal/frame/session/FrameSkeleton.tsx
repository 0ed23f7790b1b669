import { useHasElapsed } from '#base/useHasElapsed.ts'
import { useLastTheme } from '#core/theme/useLastTheme.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { type TextKey, useTexts } from '#locale/translate.ts'

const SLOW_MS = 4000

/**
 * Tells the user that the connection is slow. Without a network, the session check runs for a whole minute before it
 * fails.
 */
export function SlowNotice({ text = 'c.conexion_lenta' }: { text?: TextKey<typeof commonTexts> }) {
  const t = useTexts(commonTexts)
  if (!useHasElapsed(SLOW_MS)) return null
  return (
    <p
      role="status"
      className="absolute inset-x-0 bottom-8 z-menu mx-auto w-fit rounded-full bg-surface px-4 py-2 text-muted shadow-float"
    >
      {t(text)}
    </p>
  )
}

export function FrameSkeleton() {
  useLastTheme()
  return (
    <>
      <PageSkeleton variant="shell" />
      <SlowNotice />
    </>
  )
}
