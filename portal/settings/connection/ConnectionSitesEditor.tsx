import { useQuery } from '@tanstack/react-query'
import type { FormEvent } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { threeWayMerge } from '#base/threeWayMerge.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchangedSinceTyping, mergeWithNewest } from '#core/api/concurrentChanges.ts'
import type { ConnectionSiteList } from '#core/api/platformRecords.ts'
import { ActionButton, Button, IconButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { AlertCircleIcon, CloseIcon, GlobeAltIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { siteTexts } from '#locale/texts/sites.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneNote } from '../parts/PaneNote.tsx'
import { SMALL_STATE } from '../parts/smallStates.tsx'

type Props = {
  platform: string
  /** Whether the credentials are saved. If they are, the page scrolls to the sites that still need confirmation. */
  saved: boolean
}

/**
 * Edits the web sites on which the saved credentials may be used. Every save replaces the whole list, so render this
 * only after the list has loaded.
 */
function SiteList({ platform, saved, sitios, confirmados }: ConnectionSiteList & Props) {
  const t = useTexts(siteTexts)
  const action = useAction()
  const { values, field, reset, snapshot } = useDraft({ typed: '' }, { name: `sitio:${platform}`, relatedData: sitios })
  const typed = values.typed.trim()
  const hosts = [...new Set(sitios)]
  const needsReview = hosts.length > 0 && !confirmados

  /**
   * Fetches the newest sites. Throws if an unconfirmed site was added that the user has not seen, because saving would
   * confirm that site too.
   */
  async function fetchSites() {
    const now = await apiClient.connectionSites(platform)
    if (!now.confirmados) assertUnchangedSinceTyping(now.sitios, snapshot)
    return now.sitios
  }
  async function saveSites(list: string[]) {
    await apiClient.saveConnectionSites(platform, await mergeWithNewest(sitios, list, fetchSites))
    // Add the user's own change to the snapshot, so that the next save does not take it for a colleague's change.
    snapshot.data = threeWayMerge(sitios, list, snapshot.data ?? sitios)
  }
  const save = (list: string[]) => action.run(() => saveSites(list), { refresh: [['sites', platform]] })

  async function add(event: FormEvent) {
    event.preventDefault()
    if (typed && (await save([...sitios, typed]))) reset()
  }

  return (
    <>
      {/* Scroll to the whole list, not only to its button. Otherwise a stranger's site could be above it, out of sight. */}
      <div ref={saved && needsReview ? bringIntoView : undefined} className="flex scroll-mb-4 flex-col gap-3">
        <ul className="flex flex-wrap gap-1.5 empty:hidden">
          {hosts.map((host) => (
            <li
              key={host}
              className="wrap-anywhere flex min-h-8 items-center gap-1.5 rounded-compact bg-soft px-2.5 text-compact"
            >
              <GlobeAltIcon className="size-4 shrink-0 text-muted" />
              {host}
              {hosts.length > 1 && (
                <IconButton
                  label={`${t('sites.remove')} ${host}`}
                  aria-disabled={action.busy}
                  onClick={() => save(sitios.filter((site) => site !== host))}
                  className="-mr-1.5 size-6 [&_svg]:size-3.5"
                >
                  <CloseIcon />
                </IconButton>
              )}
            </li>
          ))}
        </ul>
        {!hosts.length && <p className="text-compact text-warn">{t('sites.empty')}</p>}
        {needsReview && (
          <PaneNote icon={AlertCircleIcon} tone="warn">
            <p>{t('sites.review')}</p>
            <ActionButton type="button" aria-disabled={action.busy} onClick={() => save(sitios)} className="mt-2">
              {t('sites.ok')}
            </ActionButton>
          </PaneNote>
        )}
      </div>
      <form onSubmit={add} className="flex gap-2">
        <TextInput
          aria-label={t('sites.another')}
          placeholder={t('sites.example')}
          {...field('typed')}
          autoCapitalize="none"
          spellCheck={false}
        />
        <Button type="submit" aria-disabled={!typed || action.busy}>
          {t('sites.add')}
        </Button>
      </form>
      <ActionLine error={action.error} scrollIntoView />
    </>
  )
}

export function ConnectionSitesEditor({ platform, saved }: Props) {
  const t = useTexts(siteTexts)
  const sites = useQuery({ queryKey: ['sites', platform], queryFn: () => apiClient.connectionSites(platform) })
  return (
    <PaneCard mark={<ShieldCheckIcon />} title={t('sites.title')} description={t('sites.hint')} className="gap-3">
      <ScreenState query={sites} loading={<SkeletonBlock className="h-8 w-48" />} className={SMALL_STATE}>
        {(list) => <SiteList platform={platform} saved={saved} {...list} />}
      </ScreenState>
    </PaneCard>
  )
}
