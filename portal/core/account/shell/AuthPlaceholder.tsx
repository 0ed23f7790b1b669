import { useHasElapsed } from '#base/useHasElapsed.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { desktopBridge } from '../../desktopBridge.ts'
import { ProgramSignInFrame } from '../programs/ProgramSignInFrame.tsx'
import { AuthShell } from './AuthShell.tsx'

/** The delay before the placeholder is shown. Most responses arrive sooner, and the placeholder would only flash. */
const NOTICED_MS = 400
const SLOW_MS = 4000

const BUTTON_SHAPE = <div className="h-12 animate-pulse rounded-full bg-soft" />
const FIELD_SHAPE = (
  <div className="grid animate-pulse gap-3">
    <div className="h-3 w-24 rounded-md bg-soft" />
    <div className="h-12 rounded-[14px] bg-soft" />
  </div>
)

/** Placeholder for an account page until its first response arrives. On a dead network that takes up to a minute. */
export function AuthPlaceholder() {
  const t = useTexts(commonTexts, authTexts)
  const noticed = useHasElapsed(NOTICED_MS)
  const slow = useHasElapsed(SLOW_MS)
  const progress = <span role="status">{t(slow ? 'c.conexion_lenta' : 'auth.conectando')}</span>

  if (!noticed) return <div className={desktopBridge() ? 'h-dvh bg-page' : 'auth-palette h-dvh'} />
  if (desktopBridge()) {
    return (
      <ProgramSignInFrame title={t('c.cargando')} description={progress}>
        {BUTTON_SHAPE}
      </ProgramSignInFrame>
    )
  }
  return (
    <AuthShell title={t('c.cargando')} subtitle={progress}>
      {FIELD_SHAPE}
      {FIELD_SHAPE}
      {BUTTON_SHAPE}
    </AuthShell>
  )
}
