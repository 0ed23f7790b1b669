import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { boardQuery } from '#core/queries.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { menuModulesQuery } from '#kit/menuModules.ts'
import { firmQuery } from '#kit/topbar/sessionChanges.ts'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { GalleryOpener } from '#sections/templates/GalleryOpener.tsx'

/** For who has just signed up: the rail is empty, and nothing else on the screen leads to invoicing, banks or clients. */
export function FirstSteps() {
  const t = useTexts(navTexts)
  const board = useQuery(boardQuery).data
  const menu = useQuery(menuModulesQuery).data
  const isNew = board?.length === 0 && menu !== undefined && !menu.modulos?.length
  const firm = useQuery({ ...firmQuery, enabled: isNew })
  if (!isNew || firm.isPending) return null
  const hasClients = (firm.data?.empresas.length ?? 0) > 1
  return (
    <div className="mt-8 grid animate-fade-in justify-items-center gap-3 text-center">
      <p className="max-w-prose text-balance text-muted">
        {hasClients
          ? t.pick(
              'En el panel del estudio ves cómo viene cada cliente y entrás a su empresa.',
              'The firm’s panel shows how each client is doing and lets you into their company.',
              'No painel do escritório você vê como está cada cliente e entra na empresa dele.',
            )
          : t('nav.sin_secciones')}
      </p>
      <div className="flex flex-wrap justify-center gap-2">
        {hasClients && (
          <Link to="/estudio" className={buttonVariants()}>
            Panel del estudio
          </Link>
        )}
        <GalleryOpener>
          {(opening) => (
            <ActionButton type="button" variant={hasClients ? 'ghost' : undefined} {...opening}>
              <PlusIcon />
              {t('tpl.explore')}
            </ActionButton>
          )}
        </GalleryOpener>
      </div>
    </div>
  )
}
