import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { selectText } from '#base/mouseButton.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, SectionShare } from '#core/api/boardRecords.ts'
import { publicOrigin } from '#core/safeUrls.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { CopiedStatus } from '#kit/actions/CopiedStatus.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { useCopy } from '#kit/actions/useCopy.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { Skeleton, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { CheckIcon, CopyIcon, LinkIcon } from '#locale/brivokUiIcons.ts'
import { formatLongDate } from '#locale/formatDates.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { shareTexts } from '#locale/texts/share.ts'
import { useTexts } from '#locale/translate.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'section-shares'> {}
}

function NewLink({ link, onCopy }: { link: string; onCopy: (worked: boolean) => void }) {
  const t = useTexts(shareTexts)
  const { copy, copied } = useCopy()
  return (
    <div className="grid grid-cols-[1fr_auto] gap-2 rounded-control bg-accent-soft p-3">
      <TextInput
        readOnly
        autoFocus
        value={link}
        aria-label={t('share.button')}
        onFocus={selectText}
        className="min-w-0 [&[readonly]]:bg-surface"
      />
      <Button variant="dark" onClick={() => copy(link).then(onCopy)}>
        {copied ? <CheckIcon /> : <CopyIcon />}
        <span>{t(copied ? 'share.copied' : 'share.copy')}</span>
      </Button>
      {copied && <CopiedStatus>{t('share.copied')}</CopiedStatus>}
      <p className="col-span-2 text-note">{t('share.new_note')}</p>
    </div>
  )
}

function ShareRow({ share, disabled, onRevoke }: { share: SectionShare; disabled: boolean; onRevoke: () => void }) {
  const t = useTexts(shareTexts)
  return (
    <li className="flex items-center gap-3 py-2.5">
      <div className="wrap-anywhere min-w-0 flex-1">
        <p>{share.filtros || t('share.all_data')}</p>
        <p className="text-caption text-muted">
          {t('share.expires')} {formatLongDate(share.vence)}
        </p>
      </div>
      <ActionButton type="button" variant="ghost" aria-disabled={disabled} onClick={onRevoke} className="-mr-3">
        {t('share.revoke')}
      </ActionButton>
    </li>
  )
}

type Props = { sectionId: string; filtros: SectionFilters; onClose: () => void }

export function ShareSectionDialog({ sectionId, filtros, onClose }: Props) {
  const t = useTexts(shareTexts, commonTexts)
  const queryKey = ['section-shares', sectionId] as const
  const shares = useQuery({
    queryKey,
    queryFn: async () => (await apiClient.sectionShares(sectionId)).enlaces,
    staleTime: 0,
  })
  const action = useAction()
  // The link that the user has just created. The server returns its URL only this once, and without an id. So `revoke`
  // recognizes the link as the one that is missing in `earlier`, the list from before.
  const [newLink, setNewLink] = useState<{ link: string; earlier?: SectionShare[] }>()

  async function create() {
    const { enlace } = await apiClient.shareSection(sectionId, filtros)
    setNewLink({ link: enlace.startsWith('/') ? publicOrigin() + enlace : enlace, earlier: shares.data })
  }

  async function revoke({ id }: SectionShare) {
    await apiClient.revokeSectionShare(sectionId, id)
    if (newLink?.earlier?.every((share) => share.id !== id)) setNewLink(undefined)
  }

  return (
    <Dialog title={t('share.title')} onClose={onClose} className="max-w-120" bodyClassName="grid grid-cols-1 gap-4">
      <p className="text-muted">{t('share.desc')}</p>
      {newLink ? (
        <NewLink
          link={newLink.link}
          onCopy={(worked) =>
            worked ? action.dismiss() : action.showError(t('share.copy_by_hand', { link: newLink.link }))
          }
        />
      ) : (
        <Button
          variant="dark"
          aria-disabled={action.busy}
          onClick={() => action.run(create, { name: 'create', refresh: [queryKey], advice: t('share.maybe_made') })}
          className="justify-self-start"
        >
          <LinkIcon />
          {t(action.running === 'create' ? 'share.creating' : 'share.create')}
        </Button>
      )}
      <ActionLine error={action.error} />
      <section className="border-t pt-4">
        <h3 className="font-semibold text-card">{t('share.active')}</h3>
        <ScreenState
          query={shares}
          empty={t('share.none')}
          className="py-5"
          loading={
            <Skeleton label={t('c.cargando')} className="grid gap-2 py-4">
              <SkeletonBlock className="w-1/2" />
              <SkeletonBlock className="w-1/3" />
            </Skeleton>
          }
        >
          {(list) => (
            <ul className="divide-y">
              {list.map((share) => (
                <ShareRow
                  key={share.id}
                  share={share}
                  disabled={action.busy}
                  onRevoke={() => action.run(() => revoke(share), { refresh: [queryKey] })}
                />
              ))}
            </ul>
          )}
        </ScreenState>
      </section>
    </Dialog>
  )
}
