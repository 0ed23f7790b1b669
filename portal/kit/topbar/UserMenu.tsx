import { useQuery, useQueryClient } from '@tanstack/react-query'
import { memo, useEffect, useRef } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { initialsOf } from '#base/text.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { hasUnsavedTextInOtherTab } from '#core/otherTabs.ts'
import { infoQuery, useCurrentUser } from '#core/session.ts'
import { LogoutIcon, SettingsIcon } from '#locale/brivokUiIcons.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'
import { InlineAction } from '../actions/InlineAction.tsx'
import { useAction } from '../actions/useAction.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'
import { Menu, MenuContent, MenuItem, MenuLabel, MenuSeparator, MenuTrigger } from '../dialogs/Menu.tsx'
import { activeLeaveChecks, askAboutEachForm } from '../fields/useLeaveCheck.ts'
import { openSettings, openTopBarDialog, useTopBarDialog } from '../navStore.ts'
import { FirmCompaniesMenu } from './FirmCompaniesMenu.tsx'
import { firmQuery, signOut, switchFirmCompany } from './sessionChanges.ts'
import { TopBarAlert } from './TopBarAlert.tsx'

export const UserMenu = memo(function UserMenu() {
  const t = useTexts(navTexts, kitTexts)
  const cache = useQueryClient()
  const user = useCurrentUser()
  const name = useQuery(infoQuery).data?.user || user?.name || t('nav.usuario')
  const [menuOpen, setMenuOpen] = useTopBarDialog('user')
  const signingOut = useAction()
  const runSignOut = () => signingOut.run(signOut, { safeToRepeat: true, fallback: t('nav.salir_fallo') })
  const switching = useAction()
  const switchClient = (orgId: Id) => switching.run(() => switchFirmCompany(cache, orgId))
  const trigger = useRef<HTMLButtonElement>(null)
  const unsavedElsewhere = useRef<Promise<boolean>>(undefined)
  useRestoreFocusAfterBusy(switching.busy, trigger)

  // Ask the other tabs as soon as the menu opens, since that takes half a second. If the user closed the window right
  // after clicking "Sign out", the session would stay open for the next person at the computer.
  useEffect(() => {
    if (menuOpen) unsavedElsewhere.current = hasUnsavedTextInOtherTab()
  }, [menuOpen])

  async function confirmSignOut() {
    const confirm = (title: string, message: string, confirm: string) =>
      confirmDialog({ title, message, confirm, danger: true, language: t.language })
    const confirmTrialLoss = () => confirm(t('nav.salir_prueba_titulo'), t('nav.salir_prueba'), t('nav.salir'))
    const confirmDiscardInOtherTabs = () => confirm(t('leave.title'), t('leave.elsewhere'), t('leave.discard'))
    if (!(await (user?.invitado ? confirmTrialLoss() : askAboutEachForm(activeLeaveChecks())))) return
    if (!(await unsavedElsewhere.current) || (await confirmDiscardInOtherTabs())) await runSignOut()
  }

  return (
    <>
      <Menu open={menuOpen} onOpenChange={setMenuOpen}>
        <MenuTrigger
          ref={trigger}
          aria-label={`${t('nav.usuario')}: ${name}, ${initialsOf(name)}`}
          title={name}
          aria-busy={switching.busy}
          // Load the companies before the menu opens. If they arrived later, they would push its other entries away
          // from under the pointer.
          onPointerEnter={() => cache.prefetchQuery(firmQuery)}
          className="touch-target ml-1.5 grid size-7.5 shrink-0 place-items-center rounded-full bg-accent-soft font-bold text-accent text-pill transition hover:ring-2 hover:ring-accent/16 aria-busy:animate-pulse"
        >
          {initialsOf(name)}
        </MenuTrigger>
        <MenuContent sideOffset={8} className="w-64">
          <MenuLabel className="*:truncate">
            <p className="text-body text-ink">{name}</p>
            <p className="font-medium">{user?.empresas?.find(({ id }) => id === user.org)?.nombre}</p>
          </MenuLabel>
          <FirmCompaniesMenu
            puedeSumar={user?.role === 'admin' && !user.invitado}
            onSumar={() => openTopBarDialog('newCompany')}
            onSwitch={switchClient}
          />
          <MenuSeparator />
          <MenuItem onSelect={() => openSettings()}>
            <SettingsIcon />
            {t('nav.config')}
          </MenuItem>
          <MenuItem disabled={signingOut.busy} onSelect={confirmSignOut}>
            <LogoutIcon />
            {t('nav.salir')}
          </MenuItem>
        </MenuContent>
      </Menu>
      {switching.error && <TopBarAlert onDismiss={switching.dismiss}>{switching.error}</TopBarAlert>}
      {signingOut.error && (
        <TopBarAlert onDismiss={signingOut.dismiss}>
          {t('nav.salir_fallo')}
          <InlineAction onClick={runSignOut} />
        </TopBarAlert>
      )}
    </>
  )
})
