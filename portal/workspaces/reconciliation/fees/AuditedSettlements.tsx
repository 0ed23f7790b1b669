/*
 * Shows the audited settlements in a table with two filters that act at different places. The
 * parent holds both values: a new platform goes up through `onPlatform` and leads to another
 * report from the query, while the flagged filter only narrows the rows already loaded. The
 * columns come from `auditColumns`, and an empty result replaces the table with a message.
 */
import { memo, useMemo } from 'react'
import type { FeeSlaReport } from '#core/api/periodCloseRecords.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { RecordTable } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { auditColumns } from './auditColumns.tsx'

type Props = {
  report: FeeSlaReport
  platform: string
  onlyFlagged: boolean
  onPlatform: (platform: string) => void
  onOnlyFlagged: (only: boolean) => void
}

/**
 * `memo` skips a render while the props keep their identity, which the state setters passed by
 * `FeeSlaAudit` do.
 */
export const AuditedSettlements = memo(function AuditedSettlements({
  report,
  platform,
  onlyFlagged,
  onPlatform,
  onOnlyFlagged,
}: Props) {
  const t = useReconciliationTexts()
  const { items, porPlataforma } = report
  // Depends on `t` alone, so that the table gets the same column objects when a filter changes.
  const columns = useMemo(() => auditColumns(t), [t])
  // One flag is enough: an overcharged settlement that was paid on time stays in the list.
  const rows = onlyFlagged ? items.filter(({ sobrecargo, demorado }) => sobrecargo || demorado) : items
  const title = t.pair(
    'Auditoría de liquidaciones (Fee Bridge & SLA Bridge)',
    'Settlement audit (Fee Bridge & SLA Bridge)',
  )
  // The platform select stays visible while a platform is chosen, even if the report lists none;
  // otherwise the user could not return to all platforms from here.
  const filters = (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 print:hidden">
      {(porPlataforma.length > 0 || platform) && (
        <Select
          aria-label={t.pair('Plataforma', 'Platform')}
          value={platform}
          onChange={({ target }) => onPlatform(target.value)}
          className="field h-8 w-48 rounded-compact text-compact"
        >
          <option value="">{t.pair('Todas las plataformas', 'All platforms')}</option>
          {renderOptions(porPlataforma.map(({ plataforma, plataformaNombre }) => [plataforma, plataformaNombre]))}
        </Select>
      )}
      <Checkbox
        label={t.pair('Solo con sobrecargo o demora', 'Only overcharges or delays')}
        checked={onlyFlagged}
        onChange={onOnlyFlagged}
        className="text-compact"
      />
    </div>
  )
  return (
    <TitledCard
      title={title}
      description={t.pair('{shown} de {total} liquidaciones mostradas', '{shown} of {total} settlements shown', {
        shown: rows.length,
        total: items.length,
      })}
      action={filters}
    >
      {rows.length ? (
        <RecordTable label={title} rows={rows} {...columns} narrowUnder={1200} sticky maxHeight="55dvh" />
      ) : (
        <EmptyState>
          {t.pair('No hay liquidaciones para mostrar con estos filtros.', 'No settlements match these filters.')}
        </EmptyState>
      )}
    </TitledCard>
  )
})
