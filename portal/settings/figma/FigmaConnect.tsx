import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { FigmaState } from '#core/api/linkedServices.ts'
import { useCurrentUser } from '#core/session.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { figmaTexts } from '#locale/texts/figma.ts'
import { serviceTexts } from '#locale/texts/services.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../parts/PaneRows.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'
import { FigmaAppForm } from './FigmaAppForm.tsx'
import { FigmaDesigns } from './FigmaDesigns.tsx'
import { FigmaMark } from './FigmaMark.tsx'
import { type FigmaActions, useFigmaAccount } from './useFigmaAccount.ts'

function FigmaAccount({ account, designs, ...actions }: FigmaState & FigmaActions) {
  const t = useTexts(connectionTexts, figmaTexts)
  const can = useCan()

  async function disconnect() {
    const dialog = { title: t('figma.disconnect'), message: t('figma.disconnect_q'), confirm: t('conn.disconnect') }
    if (!actions.busy && (await confirmDialog(dialog))) await actions.run(apiClient.disconnectFigma)
  }

  return (
    <>
      <PaneRows className="rounded-control bg-soft p-3">
        <PaneRow title={account} detail={t('figma.connected')}>
          {can('conexiones') && (
            <RowButton danger aria-disabled={actions.busy} onClick={disconnect}>
              {t('conn.disconnect')}
            </RowButton>
          )}
        </PaneRow>
      </PaneRows>
      <FigmaDesigns designs={designs ?? []} {...actions} />
      <p className="text-muted text-note">{t('figma.only_added')}</p>
    </>
  )
}

function ConnectFigmaButton({ available, busy, connect }: { available: boolean; busy: boolean; connect: () => void }) {
  const t = useTexts(figmaTexts)
  const permitted = useCan()('conexiones')
  return (
    <div className="flex flex-col items-start gap-2 text-muted text-note">
      <Button disabled={!available || !permitted} aria-disabled={busy || undefined} onClick={connect}>
        <FigmaMark />
        {t('figma.connect')}
      </Button>
      {!available && <p>{t('figma.needs_setup')}</p>}
      {!permitted && <p>{t('figma.needs_permission')}</p>}
    </div>
  )
}

export function FigmaConnect({ className }: { className?: string }) {
  const t = useTexts(connectionTexts, figmaTexts, serviceTexts)
  const { state, run, busy, error, connect, waiting, stopWaiting } = useFigmaAccount()
  const isSystemAdmin = useCurrentUser()?.system_admin
  const [configuring, setConfiguring] = useState(false)
  return (
    <PaneCard mark={<FigmaMark />} title="Figma" description={t('figma.intro')} className={className}>
      <ScreenState query={state} loading={<LoadingText>{t('service.checking')}</LoadingText>} className={SMALL_STATE}>
        {(figma) =>
          figma.connected ? (
            <FigmaAccount {...figma} run={run} busy={busy} />
          ) : (
            <ConnectFigmaButton available={figma.available} busy={busy} connect={connect} />
          )
        }
      </ScreenState>
      {waiting && (
        <div role="status" className="flex flex-wrap items-center gap-2 rounded-control bg-soft px-3 py-2 text-compact">
          <ArrowPathIcon className="size-4 animate-spin text-muted" />
          <p className="flex-1">{t('figma.waiting')}</p>
          <ActionButton size="sm" onClick={stopWaiting}>
            {t('figma.dismiss')}
          </ActionButton>
        </div>
      )}
      <ActionLine error={error} />
      {isSystemAdmin && (
        <button
          type="button"
          aria-expanded={configuring}
          onClick={() => setConfiguring(!configuring)}
          className="touch-target self-start text-accent text-compact hover:underline"
        >
          {t('figma.configure')}
        </button>
      )}
      {isSystemAdmin && (
        <KeepMounted visible={configuring}>
          <FigmaAppForm />
        </KeepMounted>
      )}
    </PaneCard>
  )
}
