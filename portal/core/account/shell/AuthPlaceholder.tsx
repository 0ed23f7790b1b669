import { useHasElapsed } from '#base/useHasElapsed.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { desktopBridge } from '../../desktopBridge.ts'

const SLOW_MS = 4000

/**
 * An empty page in the colors of the account pages, until their first response arrives. After a few seconds it says
 * that the connection is slow. Without a network, the program would otherwise seem to have crashed for a minute.
 */
export function AuthPlaceholder() {
  const t = useTexts(commonTexts)
  const slow = useHasElapsed(SLOW_MS)
  return (
    <div className={`grid h-dvh place-items-center p-6 ${desktopBridge() ? 'bg-page' : 'auth-palette'}`}>
      {slow && (
        <p role="status" className="text-muted">
          {t('c.conexion_lenta')}
        </p>
      )}
    </div>
  )
}
