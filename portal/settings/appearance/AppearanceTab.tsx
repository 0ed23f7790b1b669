/*
 * Lets the signed-in user choose the portal's theme and tells them whether it was saved. A hook
 * reads the stored preference and owns the save action, and the component turns both into a grid
 * of cards and a status line. A choice runs from a card through `choose` to `apply`, which writes
 * the query cache first and calls the server second.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { UNNAMED_USER } from '#core/lastUser.ts'
import { useCurrentUser } from '#core/session.ts'
import { appearanceQuery } from '#core/theme/AppearanceSync.tsx'
import { THEMES, type ThemeId, themeById } from '#core/theme/themes.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { appearanceTexts } from '#locale/texts/appearance.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { ThemeCard } from './ThemeCard.tsx'

function useThemePreference() {
  const t = useTexts(appearanceTexts)
  const cache = useQueryClient()
  const user = useCurrentUser()
  const query = appearanceQuery(user?.org ?? '', user?.username || UNNAMED_USER)
  // Until the user is known, the key holds placeholders, so the query stays off and nothing is
  // fetched under them.
  const preference = useQuery({ ...query, enabled: user !== undefined })
  const saving = useAction()

  /**
   * Applies a theme at once, by writing it into the cache that the portal reads, and saves it. If saving fails,
   * restores the previous theme.
   */
  async function apply(theme: ThemeId) {
    // A read still in flight could land after the write below and bring the old theme back, so it
    // is cancelled first.
    await cache.cancelQueries(query)
    const previous = cache.getQueryData(query.queryKey)
    cache.setQueryData(query.queryKey, { theme })
    const saved = await apiClient.saveAppearance(theme).catch((failure) => {
      cache.setQueryData(query.queryKey, previous)
      // Thrown again so that `saving.run` sees the failure; otherwise the action would end as a
      // success and the line below would store undefined.
      throw failure
    })
    // The server's answer replaces the provisional value.
    cache.setQueryData(query.queryKey, saved)
  }
  const choose = (theme: ThemeId) =>
    saving.run(() => apply(theme), { notice: t('tema.success'), fallback: t('tema.error') })
  return { preference, saving, choose }
}

export function AppearanceTab() {
  const t = useTexts(commonTexts, appearanceTexts)
  const { preference, saving, choose } = useThemePreference()
  // The cards compare this by identity with the entries of `THEMES`.
  const current = themeById(preference.data?.theme)
  // An error wins over a notice, and the idle text shows when there is neither. While a save runs,
  // the pending text replaces all three.
  const outcome = saving.error ? t('tema.error') : (saving.notice ?? t('tema.idle'))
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
            disabled={saving.busy || !preference.isSuccess}
            onChoose={() => choose(theme.id)}
          />
        ))}
      </fieldset>
      <p
        role="status"
        className={`sticky -bottom-6 -mx-1 -mb-6 mt-3 bg-surface px-1 py-3 text-note ${saving.error ? 'text-bad' : 'text-muted'}`}
      >
        {saving.busy ? t('tema.pending') : outcome}
      </p>
    </section>
  )
}
