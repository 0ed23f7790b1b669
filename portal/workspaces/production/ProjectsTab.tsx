/*
 * Shows the projects with their hours, income, costs and margin, and above them the two project
 * forms for users who can edit. The columns are constants outside the component, since they depend
 * on the project of a row and not on props. The wide and narrow sets share the margin column and
 * the label functions. The forms and the table meet only through `writes` and the projects query.
 */
import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { centsToMoney, formatQuantity } from '../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import { formatCodeAndName, type TabProps } from './formParts.ts'
import { ProjectEntryForm, ProjectForm } from './ProjectForms.tsx'
import { projectsQuery } from './queries.ts'
import type { CostingProject } from './records.ts'

const STATES = { activo: 'Activo', pausado: 'Pausado', cerrado: 'Cerrado' }

/**
 * A state without an entry in STATES is shown as its raw text.
 */
const projectStateLabel = ({ estado }: CostingProject) => STATES[estado] ?? estado
const formatHours = ({ horasTotales }: CostingProject) => `${formatQuantity(horasTotales)} h`
/**
 * The check against null also covers undefined but keeps zero: a margin of 0 gives ' (0 %)', while
 * a missing one gives false, which React renders as nothing.
 */
const formatMarginPercent = ({ margenPct }: CostingProject) => margenPct != null && ` (${formatQuantity(margenPct)} %)`

/**
 * Used by both column sets, so a change here affects both layouts. The amount and the percentage
 * come from the project as they are and are not computed from income and costs.
 */
const MARGIN_COLUMN: DataTableColumn<CostingProject> = {
  key: 'margin',
  header: 'Margen',
  align: 'right',
  render: (project) => (
    <TwoLineCell secondLine={formatMarginPercent(project)}>
      <span className="font-semibold">{centsToMoney(project.margenCentavos, project.moneda)}</span>
    </TwoLineCell>
  ),
}

const COLUMNS: Columns<CostingProject> = [
  {
    key: 'project',
    header: 'Proyecto',
    render: (project) => <TwoLineCell secondLine={project.clienteNombre}>{formatCodeAndName(project)}</TwoLineCell>,
  },
  {
    key: 'state',
    header: 'Estado',
    // Only an active project gets the 'ok' tone. Paused, closed and unknown states are neutral.
    render: (project) => (
      <Pill tone={project.estado === 'activo' ? 'ok' : 'neutral'}>{projectStateLabel(project)}</Pill>
    ),
  },
  { key: 'hours', header: 'Horas', align: 'right', render: formatHours },
  {
    key: 'income',
    header: 'Ingresos',
    align: 'right',
    render: (project) => centsToMoney(project.ingresosCentavos, project.moneda),
  },
  {
    key: 'costs',
    header: 'Costos',
    align: 'right',
    render: (project) => centsToMoney(project.costosCentavos, project.moneda),
  },
  MARGIN_COLUMN,
]

/**
 * For narrow screens the state and hours move under the project's name, as in 'Activo' joined with
 * '12 h'. The client, income and costs are left out, and the margin stays as the summary of the
 * result.
 */
const NARROW_COLUMNS: Columns<CostingProject> = [
  {
    key: 'project',
    header: 'Proyecto',
    render: (project) => (
      <TwoLineCell secondLine={joinWithDots(projectStateLabel(project), formatHours(project))}>
        {formatCodeAndName(project)}
      </TwoLineCell>
    ),
  },
  MARGIN_COLUMN,
]

/**
 * Without `editable` the forms are not mounted at all, while the table is shown either way. The
 * query hook inside the JSX is still called on each render, so it must not be moved into a
 * condition.
 */
export function ProjectsTab({ writes, editable }: TabProps) {
  return (
    <>
      {editable && (
        <div className="grid @3xl:grid-cols-2 gap-4 print:hidden">
          <ProjectForm writes={writes} />
          <ProjectEntryForm writes={writes} />
        </div>
      )}
      <TitledCard title="Proyectos">
        <ScreenState keepsData query={useQuery(projectsQuery)} empty="Todavía no creaste proyectos.">
          {(projects) => (
            <RecordTable label="Proyectos" rows={projects} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} />
          )}
        </ScreenState>
      </TitledCard>
    </>
  )
}
