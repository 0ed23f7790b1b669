import type { AccessMeta } from '#core/api/accountRecords.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { accessTexts } from '#locale/texts/access.ts'
import { translateIfKnown, useTexts } from '#locale/translate.ts'
import { AccessSection } from './AccessSection.tsx'
import { applyProfile, type Grant, groupOfferedPermissions, togglePermission } from './accessRules.ts'
import { ChipRow } from './ChipRow.tsx'

type Props = { meta: AccessMeta; grant: Grant; onChange: (grant: Grant) => void }

/** Lets an administrator choose what a member may do: by a profile, or by single permissions. */
export function PermissionChoices({ meta, grant, onChange }: Props) {
  const t = useTexts(accessTexts)
  return (
    <>
      <AccessSection title={t('access.profile')} hint={translateIfKnown(`perfd.${grant.perfil}`)}>
        <ChipRow label={t('access.profile')}>
          {Object.entries(meta.perfiles).map(([id, { nombre }]) => (
            <ToggleChip
              tick
              key={id}
              pressed={id === grant.perfil}
              onClick={() => onChange(applyProfile(grant, id, meta.perfiles))}
            >
              {translateIfKnown(`perf.${id}`) ?? nombre}
            </ToggleChip>
          ))}
        </ChipRow>
      </AccessSection>
      {groupOfferedPermissions(meta).map(({ id, permissions }) => (
        <AccessSection key={id} title={t(`permg.${id}`)}>
          <div className="grid @xl:grid-cols-2 gap-x-6 gap-y-3 text-compact">
            {permissions.map((permission) => (
              <Checkbox
                key={permission}
                label={t(`perm.${permission}`)}
                hint={`${t(`permd.${permission}`)}${permission === 'ver_facturacion' ? ` ${t('access.billing_opens')}` : ''}`}
                checked={grant.permisos.includes(permission)}
                onChange={() => onChange(togglePermission(grant, permission))}
              />
            ))}
          </div>
        </AccessSection>
      ))}
    </>
  )
}
