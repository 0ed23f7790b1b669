import { useRef, useState } from 'react'
import { initialsOf } from '#base/text.ts'
import type { AccessMeta, TeamMember } from '#core/api/accountRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { fetchChannelNamesFor } from '#core/channelsQuery.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { alertDialog, confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { securityTexts } from '#locale/texts/security.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneRow } from '../../parts/PaneRows.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { AccessEditor } from './AccessEditor.tsx'
import { accessSummary } from './accessRules.ts'
import { CopyLinkField } from './CopyLinkField.tsx'
import { useActionWithErrorDialog } from './useActionWithErrorDialog.ts'

const AVATAR_CLASS =
  'grid size-9 shrink-0 place-items-center rounded-full bg-accent-soft font-semibold text-accent text-caption'

function RolePills({ member, summary }: { member: TeamMember; summary?: string }) {
  const t = useTexts(accountTexts, securityTexts)
  const admin = member.role === 'admin'
  const role = admin ? t('acc.admin') : (summary ?? t('acc.user'))
  return (
    <>
      <Pill tone={admin ? 'accent' : 'neutral'} className="h-auto min-h-5.5 max-w-full whitespace-normal">
        {member.staff ? t('acc.staff') : role}
      </Pill>
      {member.disabled && <Pill tone="bad">{t('acc.suspended')}</Pill>}
      {member.two_factor && <Pill>{t('security.member_on')}</Pill>}
    </>
  )
}

export function UserRow({ member, me, meta }: { member: TeamMember; me: string; meta?: AccessMeta }) {
  const t = useTexts(accountTexts, securityTexts)
  const { run, busy } = useActionWithErrorDialog()
  const [editing, setEditing] = useState(false)
  const [resetToken, setResetToken] = useState<string>()
  const accessButton = useRef<HTMLButtonElement>(null)
  const leaveFormRef = useRef<ConfirmLeaving>(null)
  const { username, disabled } = member
  const name = member.name || username
  const admin = member.role === 'admin'
  const grant = admin ? undefined : meta?.usuarios.find((entry) => entry.username === username)?.acceso
  const showsEditor = editing && grant && meta

  const runAndRefresh = (write: () => Promise<unknown>) => run(write, ['auth-users', 'access-meta'])
  const makeResetLink = () => run(async () => setResetToken((await apiClient.createReset(username)).token))

  async function toggleRole() {
    const dialog = {
      title: t('acc.make_admin'),
      message: t('acc.make_admin_q', { name }),
      confirm: t('acc.make_admin'),
    }
    const role = admin ? 'member' : 'admin'
    if (!busy && (admin || (await confirmDialog(dialog))))
      await runAndRefresh(() => apiClient.updateAuthUser(username, { role }))
  }

  async function removeTwoStep() {
    const dialog = { message: t('security.member_question', { name }), confirm: t('security.remove'), danger: true }
    if (!busy && (await confirmDialog(dialog))) await runAndRefresh(() => apiClient.twoFactorReset(username))
  }

  async function warnIfMemberOwnsMailbox() {
    const { account } = await invoicingApi.mailStatus()
    if (account?.email === username)
      await alertDialog(t('acc.mailbox', { name, email: username }), t('acc.mailbox_title'))
  }

  async function warnIfChannelsReachMember() {
    const channels = await fetchChannelNamesFor(username)
    if (channels) await alertDialog(channels, t('acc.channels', { email: username }))
  }

  const toggleSuspended = () =>
    runAndRefresh(async () => {
      await apiClient.updateAuthUser(username, { disabled: !disabled })
      if (disabled) return
      void warnIfMemberOwnsMailbox()
        .catch(() => {})
        .then(warnIfChannelsReachMember)
        .catch(() => {})
    })

  function closeEditor() {
    setEditing(false)
    accessButton.current?.focus()
  }

  return (
    <PaneRow
      mark={
        <span aria-hidden="true" className={classNames(AVATAR_CLASS, disabled && 'bg-soft text-muted')}>
          {initialsOf(name)}
        </span>
      }
      title={
        <span className="flex flex-wrap items-center gap-x-1.5 gap-y-1">
          <span>
            {name} {username === me && <span className="font-normal text-muted">{t('acc.you')}</span>}
          </span>
          <RolePills member={member} summary={grant && accessSummary(grant, meta?.perfiles, t.language)} />
        </span>
      }
      detail={username}
      below={
        (resetToken || showsEditor) && (
          <>
            {resetToken && <CopyLinkField path={`/reset/${encodeURIComponent(resetToken)}`} />}
            {showsEditor && (
              <AccessEditor
                username={username}
                acceso={grant}
                meta={meta}
                leaveFormRef={leaveFormRef}
                onDone={closeEditor}
              />
            )}
          </>
        )
      }
    >
      {username !== me && (
        <fieldset aria-label={name} className="flex flex-wrap gap-1 sm:gap-1.5 max-sm:*:px-1.5">
          {grant && (
            <RowButton
              ref={accessButton}
              variant={editing ? 'secondary' : 'outline'}
              aria-expanded={editing}
              onClick={() => (leaveFormRef.current ? leaveFormRef.current(closeEditor) : setEditing(!editing))}
            >
              {t('acc.perms')}
            </RowButton>
          )}
          {!member.staff && (
            <RowButton aria-disabled={busy} onClick={toggleRole}>
              {t(admin ? 'acc.unadmin' : 'acc.make_admin')}
            </RowButton>
          )}
          <RowButton aria-disabled={busy} onClick={makeResetLink}>
            {t(resetToken ? 'acc.link_ready' : 'acc.link_key')}
          </RowButton>
          {member.two_factor && (
            <RowButton aria-disabled={busy} onClick={removeTwoStep}>
              {t('security.member_remove')}
            </RowButton>
          )}
          <RowButton danger={!disabled} aria-disabled={busy} onClick={toggleSuspended} className="sm:min-w-21">
            {t(disabled ? 'acc.reactivate' : 'acc.suspend')}
          </RowButton>
        </fieldset>
      )}
    </PaneRow>
  )
}
