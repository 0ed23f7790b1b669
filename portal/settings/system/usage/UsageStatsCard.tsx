import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { InferenceStats } from '#core/api/systemRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ChartBarIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { CardReading } from '../CardReading.tsx'
import { usageQuery } from '../systemQueries.ts'
import { UsageReport } from './UsageReport.tsx'

const PERIODS = [7, 30, 90, 365]

/** The report is long, so what is wrong in it is counted at its head. */
function troublesOf({ con_fallas, bloqueo_del_hilo, rutas_lentas }: InferenceStats): string[] {
  const counted = ({ length }: unknown[], one: string, many: string) =>
    length ? `${length} ${length === 1 ? one : many}` : []
  return [
    counted(con_fallas, 'herramienta falla seguido', 'herramientas fallan seguido'),
    counted(bloqueo_del_hilo.episodios_recientes, 'bloqueo largo', 'bloqueos largos'),
    counted(
      rutas_lentas.filter(({ errores_5xx }) => errores_5xx > 0),
      'ruta con errores',
      'rutas con errores',
    ),
  ].flat()
}

export function UsageStatsCard() {
  const [days, setDays] = useState(30)
  const usage = useQuery(usageQuery(days))
  return (
    <PaneCard
      mark={<ChartBarIcon />}
      title="Uso de herramientas y costo del modelo"
      description="Datos reales de todas las empresas, solo totales: sin conversaciones ni datos de personas. Sirve para decidir qué mejorar o quitar."
    >
      <div className="flex flex-wrap items-end justify-between gap-3">
        <Field label="Período" className="w-48">
          <Select value={days} onChange={({ target }) => setDays(Number(target.value))}>
            {PERIODS.map((period) => (
              <option key={period} value={period}>{`Últimos ${period} días`}</option>
            ))}
          </Select>
        </Field>
        <div className="flex flex-wrap gap-1.5 pb-1.75 empty:hidden">
          {usage.isSuccess &&
            troublesOf(usage.data).map((trouble) => (
              <Pill key={trouble} tone="warn">
                {trouble}
              </Pill>
            ))}
        </div>
      </div>
      <CardReading
        query={usage}
        loading={<PaneRowsSkeleton rows={5} label="Cargando…" />}
        failed="No pudimos cargar el uso."
      >
        {(stats) => <UsageReport stats={stats} />}
      </CardReading>
    </PaneCard>
  )
}
