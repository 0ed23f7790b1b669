/*
 * Lists the user's WhatsApp groups with a checkbox for each, and under an enabled group its
 * traits, which can be forgotten one by one. The groups come from the `link` that the parent
 * passes in, and changes go through its `run`, which refetches them, so no copy of the list is
 * kept here. Saving a checkbox sends a list of enabled ids, which is first merged with the newest
 * one from the server.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { GroupTrait, WhatsappGroup } from '#core/api/channelRecords.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { mergeWithNewest } from '#core/api/concurrentChanges.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { whatsappLinkTexts } from '#locale/texts/whatsappLink.ts'
import { useTexts } from '#locale/translate.ts'
import { ForgettableNote } from '../../parts/ForgettableNote.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { EmptyListNote, LoadingText } from '../../parts/smallStates.tsx'
import type { WhatsappLink } from './useWhatsappLink.ts'

/**
 * Only reports which trait to forget. The caller knows the group and makes the request, and the
 * trait leaves the list when the groups are refetched.
 */
function GroupTraits({ traits, busy, onForget }: { traits: GroupTrait[]; busy: boolean; onForget: (id: Id) => void }) {
  const t = useTexts(whatsappLinkTexts)
  return (
    <div className="mt-2 ml-6.5 rounded-control bg-soft px-3 pt-2 pb-1">
      <h5 className="font-semibold text-caption text-muted">{t('walink.traits')}</h5>
      <ul className="*:py-0">
        {traits.map(({ id, texto }) => (
          <ForgettableNote
            key={id}
            text={texto}
            label={t('walink.forget_trait')}
            title={t('walink.forget')}
            busy={busy}
            onForget={() => onForget(id)}
          />
        ))}
      </ul>
      {traits.length === 0 && <p className="py-1 text-muted text-note">{t('walink.no_traits')}</p>}
    </div>
  )
}

/**
 * `save` applies this to the list on screen and to the fresh response, so that the merge compares
 * lists of the same form.
 */
const listEnabledGroupIds = (groups: WhatsappGroup[]) => groups.filter(({ activo }) => activo).map(({ id }) => id)

export function WhatsappGroups({ link: { groups, busy, run } }: { link: WhatsappLink }) {
  const t = useTexts(whatsappLinkTexts)
  // The hook leaves `groups` undefined until the phone is linked and the number is connected.
  if (!groups) return null
  // Also empty while loading or after a failure, which is why the note about having no groups
  // waits for `isSuccess`.
  const list = groups.data?.grupos ?? []

  // Builds the list the user wants from the one on screen. With a and b enabled, checking c gives
  // a, b, c, and unchecking b gives a.
  function save(changed: string, enabled: boolean) {
    const shown = listEnabledGroupIds(list)
    const chosen = enabled ? [...shown, changed] : shown.filter((id) => id !== changed)
    // Asks the server instead of reading the cache, because the groups may have changed elsewhere
    // since they were fetched.
    const fetchEnabled = async () => listEnabledGroupIds((await apiClient.whatsappGroups()).grupos)
    void run(async () => apiClient.whatsappSaveGroups(await mergeWithNewest(shown, chosen, fetchEnabled)))
  }

  return (
    <div className="flex flex-col gap-3 border-line border-t pt-4">
      <div>
        <h4 className="font-semibold text-compact">{t('walink.groups')}</h4>
        <p className="text-muted text-note">{t('walink.groups_hint')}</p>
      </div>
      {groups.isPending && <LoadingText>{t('walink.searching')}</LoadingText>}
      <ul className="flex flex-col gap-3 text-compact empty:hidden">
        {list.map(({ id, nombre, activo, personalidad }) => (
          <li key={id}>
            <Checkbox label={nombre} checked={activo} busy={busy} onChange={(enabled) => save(id, enabled)} />
            {activo && (
              <GroupTraits
                traits={personalidad ?? []}
                busy={busy}
                onForget={(trait) => run(() => apiClient.forgetGroupTrait(id, trait))}
              />
            )}
          </li>
        ))}
      </ul>
      {groups.isSuccess && list.length === 0 && <EmptyListNote>{t('walink.no_groups')}</EmptyListNote>}
      <RowButton
        aria-disabled={groups.isFetching}
        onClick={() => groups.isFetching || groups.refetch()}
        className="self-start"
      >
        <ArrowPathIcon />
        {t('walink.refresh')}
      </RowButton>
    </div>
  )
}
