import { joinWithDots } from '#base/text.ts'
import type { ReconciliationGroup } from '#core/api/bankAccountingRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { Pager } from '#kit/lists/Pager.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { createGroupAmountFormatter, groupNumberText } from '../groups/groupLabels.ts'
import type { Groups } from '../groups/useGroups.ts'
import { movementsInGroup } from '../movements.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'

/** The value for "an existing group" in the selects. As a group's id, it means that none has been chosen yet. */
export const EXISTING_GROUP = 'existing'

type Props = {
  groups: Groups
  offered: ReconciliationGroup[]
  chosen?: ReconciliationGroup
  onChoose: (id: string) => void
}

export function ExistingGroupFields({ groups, offered, chosen, onChoose }: Props) {
  const t = useReconciliationTexts()
  const { query, filters } = groups
  const pages = query.data?.paginas ?? 1
  const present =
    chosen &&
    t.pair(
      '{n} {n|movimiento actual|movimientos actuales}; sumaremos tu selección.',
      '{n} existing {n|transaction|transactions}; your selection will be added.',
      { n: formatCount(movementsInGroup(chosen).length, t) },
    )
  return (
    <>
      <Field label={t.pair('Buscar conciliaciones', 'Find reconciliations')}>
        <TextInput value={filters.buscar} onChange={(buscar) => groups.changeFilters({ buscar })} />
      </Field>
      <Field label={t.pair('Conciliación existente', 'Existing reconciliation')} hint={present}>
        <Select
          searchable={false}
          value={chosen?.id ?? EXISTING_GROUP}
          onChange={({ target }) => onChoose(target.value)}
        >
          <option value={EXISTING_GROUP}>{t.pair('Elegí una conciliación', 'Choose a reconciliation')}</option>
          {offered.map((group) => (
            <option key={group.id} value={group.id}>
              {joinWithDots(
                groupNumberText(group, t),
                group.titulo || t.pair('Sin título', 'Untitled'),
                createGroupAmountFormatter(group)(group.diferencia ?? 0),
              )}
            </option>
          ))}
        </Select>
      </Field>
      {pages > 1 && <Pager page={filters.pagina} pages={pages} busy={query.isFetching} onPage={groups.goToPage} />}
      {query.error && !query.isFetching && (
        <FailedState error={query.error} onRetry={query.refetch} className="min-h-0 p-0" />
      )}
    </>
  )
}
