/*
 * Lays out the usage statistics as a column of titled sections. UsageReport receives the loaded
 * stats and hands each list to a table, a warning note or a line of muted text. The column
 * definitions decide how table cells look, while this code decides which sections appear and what
 * stands in for an empty list. It keeps no state and fetches nothing, so the same stats give the
 * same report.
 */
import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { InferenceStats, MainThreadDelays } from '#core/api/systemRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { PaneNote } from '../../parts/PaneNote.tsx'
import {
  ACTOR_COLUMNS,
  formatMilliseconds,
  MODEL_COLUMNS,
  REQUEST_KIND_COLUMNS,
  ROUTE_COLUMNS,
  TOOL_COLUMNS,
} from './usageColumns.ts'

/**
 * The cut takes the first 15 rows in the order received, without sorting, so the heading is right
 * only if the list comes sorted by use. A list of 40 tools shows 15; a list of 9 shows all 9.
 */
const MAX_TOOLS_SHOWN = 15

function ReportSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="grid grid-cols-1 gap-1.5">
      <h4 className="font-semibold text-compact">{title}</h4>
      {children}
    </div>
  )
}

const MutedText = ({ children }: { children: ReactNode }) => (
  <p className="wrap-anywhere text-muted text-note">{children}</p>
)

/**
 * Row ties the columns to the rows, so that columns made for another kind of row fail to compile.
 */
type TableProps<Row> = { title: string; columns: Columns<Row>; rows: Row[]; empty?: string }

/**
 * Swaps the table for a muted sentence when there are no rows. The rest object holds just the
 * columns and rows, which are spread into DataTable, while the title serves as both heading and
 * table label. Rows are keyed by position because Row promises no identifier; two equal rows
 * therefore don't clash, but a key doesn't follow its row if the order changes.
 */
function ReportTable<Row>({ title, empty = 'Sin datos en el período.', ...table }: TableProps<Row>) {
  return (
    <ReportSection title={title}>
      {table.rows.length ? (
        <DataTable {...table} label={title} rowKey={(_, index) => index} density="compacta" className="-mx-3" />
      ) : (
        <MutedText>{empty}</MutedText>
      )}
    </ReportSection>
  )
}

/**
 * Takes the thread pool and the recent blockages out of the record and leaves the delay figures in
 * the rest object. Each blockage is keyed by its moment, so two entries with the same moment would
 * clash. When no tool was running, the third part passed to joinWithDots is the number 0 instead
 * of a text, so that function has to go on leaving it out.
 */
function MainThreadSection({ calculo_aparte: pool, episodios_recientes: blockages, ...delays }: MainThreadDelays) {
  return (
    <ReportSection title="¿Algo traba al servidor? (hilo principal)">
      <MutedText>
        Atraso típico {formatMilliseconds(delays.atraso_p50_ms)} · p99 {formatMilliseconds(delays.atraso_p99_ms)} · peor{' '}
        {formatMilliseconds(delays.atraso_max_ms)}. Cálculo en hilos aparte: {pool.ocupados}/{pool.hilos} ocupados,{' '}
        {pool.enEspera} en espera, {pool.vencidos} cortados por tiempo.
      </MutedText>
      {blockages.length ? (
        <PaneNote icon={AlertCircleIcon} tone="warn">
          <ul className="grid gap-1 tabular-nums">
            {blockages.map(({ en, ms, herramientas }) => (
              <li key={en}>
                {joinWithDots(
                  formatDateTime(en),
                  formatMilliseconds(ms),
                  herramientas.length && `en curso: ${herramientas.join(', ')}`,
                )}
              </li>
            ))}
          </ul>
        </PaneNote>
      ) : (
        <MutedText>Sin bloqueos largos desde el último reinicio.</MutedText>
      )}
    </ReportSection>
  )
}

/**
 * The two failure sections disappear when their lists are empty, whereas the other sections stay
 * and say that there is nothing to show. The explicit comparison with 0 matters: React would print
 * a bare 0 if the length itself were the condition. For the unused tools, joining an empty list
 * gives an empty string, which is falsy, so the fallback sentence appears.
 */
export function UsageReport({ stats }: { stats: InferenceStats }) {
  // Turns the record into pairs of tool name and reasons, which gives a length to test and an
  // order to map over. The name is unique as a property, so it can serve as the list key.
  const reasons = Object.entries(stats.motivos_de_falla)
  return (
    <div className="grid grid-cols-1 gap-5">
      <p className="text-compact">
        {formatNumber(stats.total_llamadas)} llamadas a herramientas de {formatNumber(stats.empresas_con_uso)} empresas
        · {stats.visibles} herramientas a la vista en cada pedido.
      </p>
      <ReportTable title="Las más usadas" columns={TOOL_COLUMNS} rows={stats.herramientas.slice(0, MAX_TOOLS_SHOWN)} />
      {stats.con_fallas.length > 0 && (
        <ReportSection title="Fallan seguido (20 % o más)">
          <PaneNote icon={AlertCircleIcon} tone="warn">
            {stats.con_fallas
              .map((tool) => `${tool.nombre} (${formatNumber(tool.fallas_pct, 1)} % de ${formatNumber(tool.llamadas)})`)
              .join(' · ')}
          </PaneNote>
        </ReportSection>
      )}
      {reasons.length > 0 && (
        <ReportSection title="Por qué fallan (mensajes del sistema, sin direcciones ni textos de personas)">
          <ul className="wrap-anywhere grid gap-1 text-muted text-note">
            {reasons.map(([tool, found]) => (
              <li key={tool}>
                <b className="font-semibold text-ink">{tool}</b>:{' '}
                {found.map(({ motivo, veces }) => `${motivo} (${formatNumber(veces)})`).join(' · ')}
              </li>
            ))}
          </ul>
        </ReportSection>
      )}
      <MainThreadSection {...stats.bloqueo_del_hilo} />
      <ReportTable
        title="Rutas más lentas desde el último reinicio (p95)"
        columns={ROUTE_COLUMNS}
        rows={stats.rutas_lentas}
        empty="Todavía no hay suficientes pedidos."
      />
      <ReportSection title="Sin ningún uso en el período">
        <MutedText>{stats.sin_uso.join(' · ') || 'Todas se usaron.'}</MutedText>
      </ReportSection>
      <ReportTable title="Dónde va el modelo" columns={ACTOR_COLUMNS} rows={stats.costo_por_actor} />
      <ReportTable
        title="Qué modelo respondió y cuándo hubo que usar el de respaldo"
        columns={MODEL_COLUMNS}
        rows={stats.modelos}
      />
      <ReportTable title="Por tipo de pedido" columns={REQUEST_KIND_COLUMNS} rows={stats.costo_por_tipo} />
    </div>
  )
}
