import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { Switch } from '#kit/fields/Switch.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { securityTexts } from '#locale/texts/security.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { SMALL_STATE } from '../../parts/smallStates.tsx'
import { twoStepQuery } from '../accountQueries.ts'
import { useActionWithErrorDialog } from './useActionWithErrorDialog.ts'

export function TeamTwoStepSwitch() {
  const t = useTexts(securityTexts)
  const status = useQuery(twoStepQuery)
  const { run, busy } = useActionWithErrorDialog()

  const setRequired = (required: boolean) => run(() => apiClient.twoFactorOrg(required), ['two-factor'])

  return (
    <div aria-busy={busy} className="relative rounded-control bg-soft p-3.5 aria-busy:opacity-65">
      <ScreenState
        query={status}
        loading={<PaneRowsSkeleton rows={1} />}
        failed={t('security.team_failed')}
        className={SMALL_STATE}
      >
        {({ org_required }) => (
          <Switch
            // The `after` element stretches the label over the whole box, so that a click anywhere toggles the switch.
            label={<span className="font-semibold after:absolute after:inset-0">{t('security.team')}</span>}
            hint={t('security.team_hint')}
            checked={org_required === true}
            onChange={setRequired}
            className="[&_input]:z-1 [&_input+span]:z-1"
          />
        )}
      </ScreenState>
    </div>
  )
}
