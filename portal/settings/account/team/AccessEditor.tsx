/*
 * Edits one member's permissions and data limits as a draft and saves them. `useDraft` holds the
 * changes, `withConsistentProfile` adjusts the merged grant, and the adjusted grant is what the
 * choices display. Saving first merges the draft with the member's newest grant from the server,
 * then writes the result, and `onDone` runs only if that worked. Cancelling, or leaving through
 * `leaveFormRef`, goes through the draft's own leave question.
 */
import { useQuery } from '@tanstack/react-query'
import { type RefObject, useImperativeHandle } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import type { AccessMeta } from '#core/api/accountRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { CheckIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { accessTexts } from '#locale/texts/access.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { accessMetaQuery } from '../accountQueries.ts'
import { type Grant, keepProfileConsistent, toGrant } from './accessRules.ts'
import { LimitChoices } from './LimitChoices.tsx'
import { PermissionChoices } from './PermissionChoices.tsx'
import { useDataAccessLimits } from './useDataAccessLimits.ts'

/** Use as a `ref`: scrolls to the member's row, so that the name stays visible above the tall editor. */
const scrollToMemberRow = (editor: HTMLElement | null) => bringIntoView(editor?.closest('li') ?? null)

/**
 * `username` identifies the member in the draft's name, in the reloaded list and in the write.
 * `leaveFormRef` belongs to the parent, which can call it to ask before it closes this editor.
 */
type Props = {
  username: string
  acceso: UserAccess
  meta: AccessMeta
  leaveFormRef: RefObject<ConfirmLeaving | null>
  onDone: () => void
}

export function AccessEditor({ username, acceso, meta, leaveFormRef, onDone }: Props) {
  const t = useTexts(accessTexts, accountTexts, commonTexts)
  const action = useAction()
  const limits = useDataAccessLimits()
  // The result is not read here, since `meta` comes from the parent. The call subscribes the open
  // editor to this query, which `save` also refreshes.
  useQuery(accessMetaQuery)
  const draft = useDraft(toGrant(acceso), {
    name: `permisos:${username}`,
    message: t('access.leave', { username }),
    busy: action.busy,
  })
  const { leave } = draft
  // Used both for display and in `save`, so the grant that is written follows the same profile
  // rule as the one on screen.
  const withConsistentProfile = (merged: Grant) => keepProfileConsistent(merged, draft.typed, meta.perfiles)
  const grant = withConsistentProfile(draft.values)
  // Without a dependency list, the handle is set again after every render and so never holds an
  // outdated `leave.ask`. React clears it when the editor is removed.
  useImperativeHandle(leaveFormRef, () => leave.ask)

  // Asks the server directly instead of using the cached list, which may lack changes made
  // elsewhere since. Gives undefined if the member is no longer listed.
  async function fetchGrant() {
    const member = (await apiClient.accessMeta()).usuarios.find((user) => user.username === username)
    return member && toGrant(member.acceso)
  }

  async function save() {
    // The merge happens inside the action, so the extra read also counts as busy and its failure
    // appears in the same `ActionLine` as a failed write.
    const write = async () =>
      apiClient.setAccess(username, await draft.mergeWithNewest(fetchGrant, withConsistentProfile))
    // After a failure the editor stays open with the draft, so nothing has to be entered again.
    if (await action.run(write, { refresh: ['access-meta', 'auth-users'] })) onDone()
  }

  return (
    <section
      ref={scrollToMemberRow}
      aria-label={t('acc.perm_title')}
      className="@container rounded-control border border-line px-3.5"
    >
      <h4 className="flex items-center gap-2 py-3 font-semibold">
        <ShieldCheckIcon className="text-muted" />
        {t('acc.perm_title')}
      </h4>
      {/* The buttons work without submitting this form. The form only tells `keepRowsUnderPointer` that the editor may
          close after a click, so that no gap is left in the list. */}
      <form onSubmit={(event) => event.preventDefault()}>
        <fieldset disabled={action.busy} className="min-w-0">
          <PermissionChoices meta={meta} grant={grant} onChange={draft.change} />
          {limits.map((limit) => (
            <LimitChoices
              key={limit.grantField}
              limit={limit}
              chosen={grant[limit.grantField]}
              onChange={draft.field(limit.grantField).onChange}
            />
          ))}
        </fieldset>
        <div className="space-y-3 border-line border-t py-3.5">
          <ActionLine error={action.error} />
          <div className="flex gap-2">
            <Button variant="dark" aria-disabled={action.busy} onClick={save}>
              <CheckIcon />
              {t(action.busy ? 'c.guardando' : 'c.guardar')}
            </Button>
            <Button variant="ghost" disabled={action.busy} onClick={() => leave.ask(onDone)}>
              {t('c.cancelar')}
            </Button>
          </div>
        </div>
      </form>
    </section>
  )
}
