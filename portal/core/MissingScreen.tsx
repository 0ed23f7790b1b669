import { Link } from 'react-router'
import { useTexts } from '#locale/translate.ts'
import { buttonVariants } from './ui/Button.tsx'

/** For an address that the portal knows but has no screen for. */
export function MissingScreen() {
  const t = useTexts()
  return (
    <div className="grid h-full min-h-80 flex-1 place-content-center justify-items-center gap-4 p-6 text-center">
      <p className="text-muted">
        {t.pick(
          'Esta pantalla no forma parte de esta versión.',
          'This screen is not part of this version.',
          'Esta tela não faz parte desta versão.',
        )}
      </p>
      <Link to="/" className={buttonVariants()}>
        {t.pick('Ir al inicio', 'Go to the start', 'Ir para o início')}
      </Link>
    </div>
  )
}
