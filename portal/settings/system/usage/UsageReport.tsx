import type { ReactNode } from 'react'
import { joinFacts } from '#base/text.ts'
import type { InferenceStats, MainThreadDelays } from '#core/api/systemRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { PaneNote } from '../../parts/PaneNote.tsx'
import {
  ACTOR_COLUMNS,
  KIND_COLUMNS,
  MODEL_COLUMNS,
  milliseconds,
  ROUTE_COLUMNS,
  TOOL_COLUMNS,
} from './usageColumns.tsx'

const MOST_USED = 15

function Subject({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="grid grid-cols-1 gap-1.5">
      <h4 className="font-semibold text-compact">{title}</h4>
      {children}
    </div>
  )
}

const Quiet = ({ children }: { children: ReactNode }) => (
  <p className="wrap-anywhere text-muted text-note">{children}</p>
)

type TableProps<Row> = { title: string; columns: Columns<Row>; rows: Row[]; empty?: string }

function Figures<Row>({ title, empty = 'Sin datos en el período.', ...table }: TableProps<Row>) {
  return (
    <Subject title={title}>
      {table.rows.length ? (
        <DataTable {...table} label={title} rowKey={(_, index) => index} density="compacta" className="-mx-3" />
      ) : (
        <Quiet>{empty}</Quiet>
      )}
    </Subject>
  )
}

function MainThread({ calculo_aparte: apart, episodios_recientes: stops, ...delays }: MainThreadDelays) {
  return (
    <Subject title="¿Algo traba al servidor? (hilo principal)">
      <Quiet>
        Atraso típico {milliseconds(delays.atraso_p50_ms)} · p99 {milliseconds(delays.atraso_p99_ms)} · peor{' '}
        {milliseconds(delays.atraso_max_ms)}. Cálculo en hilos aparte: {apart.ocupados}/{apart.hilos} ocupados,{' '}
        {apart.enEspera} en espera, {apart.vencidos} cortados por tiempo.
      </Quiet>
      {stops.length ? (
        <PaneNote icon={AlertCircleIcon} tone="warn">
          <ul className="grid gap-1 tabular-nums">
            {stops.map(({ en, ms, herramientas }) => (
              <li key={en}>
                {joinFacts(
                  formatDateTime(en),
                  milliseconds(ms),
                  herramientas.length && `en curso: ${herramientas.join(', ')}`,
                )}
              </li>
            ))}
          </ul>
        </PaneNote>
      ) : (
        <Quiet>Sin bloqueos largos desde el último reinicio.</Quiet>
      )}
    </Subject>
  )
}

export function UsageReport({ stats }: { stats: InferenceStats }) {
  const reasons = Object.entries(stats.motivos_de_falla)
  return (
    <div className="grid grid-cols-1 gap-5">
      <p className="text-compact">
        {formatNumber(stats.total_llamadas)} llamadas a herramientas de {formatNumber(stats.empresas_con_uso)} empresas
        · {stats.visibles} herramientas a la vista en cada pedido.
      </p>
      <Figures title="Las más usadas" columns={TOOL_COLUMNS} rows={stats.herramientas.slice(0, MOST_USED)} />
      {stats.con_fallas.length > 0 && (
        <Subject title="Fallan seguido (20 % o más)">
          <PaneNote icon={AlertCircleIcon} tone="warn">
            {stats.con_fallas
              .map((tool) => `${tool.nombre} (${formatNumber(tool.fallas_pct, 1)} % de ${formatNumber(tool.llamadas)})`)
              .join(' · ')}
          </PaneNote>
        </Subject>
      )}
      {reasons.length > 0 && (
        <Subject title="Por qué fallan (mensajes del sistema, sin direcciones ni textos de personas)">
          <ul className="wrap-anywhere grid gap-1 text-muted text-note">
            {reasons.map(([tool, found]) => (
              <li key={tool}>
                <b className="font-semibold text-ink">{tool}</b>:{' '}
                {found.map(({ motivo, veces }) => `${motivo} (${formatNumber(veces)})`).join(' · ')}
              </li>
            ))}
          </ul>
        </Subject>
      )}
      <MainThread {...stats.bloqueo_del_hilo} />
      <Figures
        title="Rutas más lentas desde el último reinicio (p95)"
        columns={ROUTE_COLUMNS}
        rows={stats.rutas_lentas}
        empty="Todavía no hay suficientes pedidos."
      />
      <Subject title="Sin ningún uso en el período">
        <Quiet>{stats.sin_uso.join(' · ') || 'Todas se usaron.'}</Quiet>
      </Subject>
      <Figures title="Dónde va el modelo" columns={ACTOR_COLUMNS} rows={stats.costo_por_actor} />
      <Figures
        title="Qué modelo respondió y cuándo hubo que usar el de respaldo"
        columns={MODEL_COLUMNS}
        rows={stats.modelos}
      />
      <Figures title="Por tipo de pedido" columns={KIND_COLUMNS} rows={stats.costo_por_tipo} />
    </div>
  )
}
