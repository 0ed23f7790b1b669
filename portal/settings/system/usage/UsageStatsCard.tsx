/*
 * Lets an administrator pick a period and shows the usage report for it. The chosen days live in
 * local state and go into the query, so a change of period leads to another cache entry and, if
 * needed, another request. CardQueryState receives the query along with its loading and failure
 * content, and the report is rendered from the stats it passes on.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ChartBarIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { CardQueryState } from '../CardQueryState.tsx'
import { usageQuery } from '../systemQueries.ts'
import { UsageReport } from './UsageReport.tsx'

const PERIODS = [7, 30, 90, 365]

export function UsageStatsCard() {
  // The initial value has to be one of PERIODS, or the select has no matching option. The select
  // returns text, so the handler converts it: "90" and 90 would be different cache keys.
  const [days, setDays] = useState(30)
  const usage = useQuery(usageQuery(days))
  return (
    <PaneCard
      mark={<ChartBarIcon />}
      title="Uso de herramientas y costo del modelo"
      description="Datos reales de todas las empresas, solo totales: sin conversaciones ni datos de personas. Sirve para decidir qué mejorar o quitar."
    >
      <Field label="Período" className="w-48">
        <Select value={days} onChange={({ target }) => setDays(Number(target.value))}>
          {renderOptions(PERIODS.map((period) => [period, `Últimos ${period} días`]))}
        </Select>
      </Field>
      <CardQueryState
        query={usage}
        loading={<PaneRowsSkeleton rows={5} label="Cargando…" />}
        failed="No pudimos cargar el uso."
      >
        {(stats) => <UsageReport stats={stats} />}
      </CardQueryState>
    </PaneCard>
  )
}
