/*
 * Lets an administrator choose a company and then see its usage for the month and the quotas of
 * its users. The chosen id is the card's only state, and nothing about limits is requested while
 * it is empty. Once set, one query feeds both the company's total and the list of users, and
 * saving is left to the rows.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { asRecord } from '#base/values.ts'
import type { Id } from '#core/api/commonRecords.ts'
import type { OrganizationLimits } from '#core/api/systemRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CompaniesIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRows, PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { EmptyListNote } from '../../parts/smallStates.tsx'
import { CardQueryState } from '../CardQueryState.tsx'
import { organizationsQuery, userLimitsQuery } from '../systemQueries.ts'
import { UserQuotaRow } from './UserQuotaRow.tsx'

/**
 * Finds the company's figures by shape, not by key: it takes the first top-level block whose
 * `uso.ia` has a `cuota`. With `{ cuenta: { uso: { ia: { usados: 3, cuota: 100 } } }, users: [] }`
 * the line reads 3 of 100.
 */
function CompanyUsage({ limits }: { limits: OrganizationLimits }) {
  // Blocks without that path, such as the `users` array, must still end as an object here, because
  // `in` throws on a primitive.
  const usages = Object.values(limits).map((block) => asRecord(asRecord(asRecord(block).uso).ia))
  const { usados, cuota } = usages.find((usage) => 'cuota' in usage) ?? {}
  // The line is left out unless both figures are numbers. A usage of 0 passes and is shown.
  if (typeof usados !== 'number' || typeof cuota !== 'number') return null
  return (
    <p className="font-semibold text-compact">
      La empresa usó {formatNumber(usados)} de {formatNumber(cuota)} consultas este mes.
    </p>
  )
}

function CompanyLimits({ org }: { org: Id }) {
  const limits = useQuery(userLimitsQuery(org))
  // The inner `limits` is the loaded data and shadows the query of the same name.
  return (
    <CardQueryState
      query={limits}
      loading={<PaneRowsSkeleton label="Cargando los cupos…" />}
      failed="No pudimos cargar los límites."
    >
      {(limits) => (
        <>
          <div className="grid gap-2">
            <CompanyUsage limits={limits} />
            <p className="text-muted text-note">
              Dejá el cupo de una persona vacío para que comparta el de la empresa. Cero impide iniciar consultas
              nuevas. Los trabajos en curso y las actualizaciones de datos continúan.
            </p>
          </div>
          {limits.users.length === 0 && <EmptyListNote>Esta empresa todavía no tiene usuarios.</EmptyListNote>}
          <PaneRows>
            {limits.users.map((user) => (
              <UserQuotaRow key={user.username} org={org} user={user} />
            ))}
          </PaneRows>
        </>
      )}
    </CardQueryState>
  )
}

export function UsageLimitsCard() {
  // Feeds the options and also a CardQueryState whose content is null, which is there for the
  // query's other states, such as the failure message.
  const companies = useQuery(organizationsQuery)
  // The empty string matches the placeholder option and is falsy, so it means that no company is
  // chosen. The id is also the `key` of CompanyLimits: another company remounts the rows, and
  // their messages don't carry over.
  const [org, setOrg] = useState('')
  return (
    <PaneCard
      mark={<CompaniesIcon />}
      title="Límites de uso"
      description="Asigná un cupo mensual a cada persona cuando haga falta."
    >
      <Field label="Empresa" className="max-w-sm">
        <Select value={org} onChange={({ target }) => setOrg(target.value)}>
          <option value="">Elegí una empresa</option>
          {companies.data && renderOptions(companies.data.map(({ id, name }) => [id, name]))}
        </Select>
      </Field>
      <CardQueryState query={companies} failed="No pudimos cargar las empresas.">
        {() => null}
      </CardQueryState>
      {org && <CompanyLimits key={org} org={org} />}
    </PaneCard>
  )
}
