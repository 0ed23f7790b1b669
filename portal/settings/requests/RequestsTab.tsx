/*
 * Lists the connection requests, each row leading to its detail. The query goes through
 * `ScreenState`, which receives the skeleton and the text for an empty list, and each row hands
 * its id to `DetailButton` as a `request` detail.
 */
import { useQuery } from '@tanstack/react-query'
import { PlatformTile } from '#core/platforms/PlatformTile.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { connectionRequestsQuery } from '../connections/queries.ts'
import { DetailButton } from '../parts/DetailView.tsx'
import { RequestPill } from './RequestPill.tsx'

/**
 * The second line of a row prefers missing items to entities. With `faltantes` of ['CUIT',
 * 'clave'] it reads the label followed by "CUIT · clave"; if that list is empty or absent, it
 * shows the entities joined by commas.
 */
export function RequestsTab() {
  const t = useTexts(settingsTexts)
  // Always refetch: the assistant may have added a request a moment ago.
  const requests = useQuery({ ...connectionRequestsQuery, staleTime: 0 })
  // `min-w-0` lets the flex children become narrower than their text. Without it, `truncate` could
  // not shorten a long name and the row would overflow.
  return (
    <ScreenState query={requests} loading={<PageSkeleton variant="list" />} empty={t('set.sin_pedidos')}>
      {(list) => (
        <ul className="divide-y divide-line overflow-clip rounded-card border border-line">
          {list.map(({ id, nombre, plataforma, tipo, estado, faltantes, entidades }) => (
            <li key={id}>
              <DetailButton
                detail={{ kind: 'request', id }}
                className="flex w-full items-center gap-3 px-4 py-3 text-left -outline-offset-2 transition-colors hover:bg-soft"
              >
                <PlatformTile platform={plataforma} kind={tipo} size={40} />
                <span className="flex min-w-0 flex-1 items-center gap-x-3 gap-y-1 max-sm:flex-col max-sm:items-start">
                  <span className="min-w-0 max-w-full flex-1">
                    <span className="block truncate font-semibold">{nombre}</span>
                    <span className="block truncate text-muted text-note">
                      {faltantes?.length ? `${t('set.falta')} ${faltantes.join(' · ')}` : entidades?.join(', ')}
                    </span>
                  </span>
                  <RequestPill estado={estado} />
                </span>
                <ChevronRightIcon className="size-4 shrink-0 text-muted" />
              </DetailButton>
            </li>
          ))}
        </ul>
      )}
    </ScreenState>
  )
}
