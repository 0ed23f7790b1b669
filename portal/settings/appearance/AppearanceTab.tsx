import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { useCurrentUser } from '#core/session.ts'
import { appearanceQuery } from '#core/theme/AppearanceSync.tsx'
import { THEMES, type ThemeId, themeById } from '#core/theme/themes.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { appearanceTexts } from '#locale/texts/appearance.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { ThemeCard } from './ThemeCard.tsx'

/** The portal follows the cached preference, so writing it there applies a theme before the server has answered. */
function useThemePreference() {
  const cache = useQueryClient()
  const user = useCurrentUser()
  const query = appearanceQuery(user?.org ?? '', user?.username ?? '')
  const { queryKey } = query
  const preference = useQuery({ ...query, enabled: user !== undefined })
  const save = useMutation({
    mutationFn: (theme: ThemeId) => apiClient.saveAppearance(theme),
    async onMutate(theme) {
      await cache.cancelQueries({ queryKey })
      const previous = cache.getQueryData(queryKey)
      cache.setQueryData(queryKey, { theme })
      return previous
    },
    onSuccess: (saved) => cache.setQueryData(queryKey, saved),
    onError: (_error, _theme, previous) => cache.setQueryData(queryKey, previous),
  })
  return { preference, save }
}

export function AppearanceTab() {
  const t = useTexts(commonTexts, appearanceTexts)
  const { preference, save } = useThemePreference()
  const current = themeById(preference.data?.theme)
  return (
    <section>
      <h3 className="font-semibold text-card">{t('tema.titulo')}</h3>
      <p className="mt-1 text-muted">{t('tema.explica')}</p>
      {preference.isError && (
        <FailedLine
          lead={t('tema.sin_cargar')}
          onRetry={preference.refetch}
          retryLabel={t('c.reintentar')}
          className="mt-4"
        />
      )}
      <fieldset aria-label={t('tema.grupo')} className="mt-4 grid min-w-0 gap-4 sm:grid-cols-2 xl:grid-cols-3">
        {THEMES.map((theme) => (
          <ThemeCard
            key={theme.id}
            theme={theme}
            current={theme === current}
            disabled={save.isPending || !preference.isSuccess}
            onChoose={() => save.mutate(theme.id)}
          />
        ))}
      </fieldset>
      <p
        role="status"
        className={`sticky -bottom-6 -mx-1 -mb-6 mt-3 bg-surface px-1 py-3 text-note ${save.isError ? 'text-bad' : 'text-muted'}`}
      >
        {t(`tema.${save.status}`)}
      </p>
    </section>
  )
}
