/*
 * Holds the two forms of the projects tab: one creates a project, the other records hours, an
 * expense or an income on an existing one. Both keep their input in a draft, check the amounts,
 * send through the shared `writes` and clear the draft only after success. They differ in what
 * they clear: the first form starts over, while the second resets just the figures and the
 * description. Amounts are held as a `TypedAmount`, which can be a number of cents, null or
 * 'invalid'.
 */
import { useQuery } from '@tanstack/react-query'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { currencySymbol } from '#locale/formatNumbers.ts'
import { parseQuantity } from '../shared/figures.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { QuantityField } from '../shared/forms/QuantityField.tsx'
import { RecordChoice } from '../shared/forms/RecordChoice.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { recordsToChoices } from './formParts.ts'
import { produccionApi } from './produccionApi.ts'
import { projectsQuery } from './queries.ts'
import type { ProjectEntry } from './records.ts'

export function ProjectForm({ writes }: { writes: Writes }) {
  // The amounts start as null, meaning nothing typed. The cast widens the type, which would
  // otherwise be inferred as null alone. `busy` compares with the same name 'project' that the
  // write and the FormCard use.
  const draft = useDraft(
    {
      codigo: '',
      nombre: '',
      clienteNombre: '',
      budget: null as TypedAmount,
      rate: null as TypedAmount,
    },
    { name: 'proyecto', busy: writes.running === 'project', keptAcrossViews: true },
  )

  async function createProject() {
    // Takes the two amounts out so that `names` holds just the text fields. The request needs the
    // amounts under other keys.
    const { budget, rate, ...names } = draft.values
    // An unreadable amount stops here, before any write starts. It must not reach the `?? 0`
    // below, which replaces null but would let 'invalid' through.
    if (budget === 'invalid' || rate === 'invalid') return
    // An empty amount is sent as 0, and a typed one is already in cents: a budget of 1.000.000
    // goes out as 100,000,000.
    const send = () =>
      produccionApi.crearProyecto({
        ...names,
        moneda: 'ARS',
        presupuestoCentavos: budget ?? 0,
        tarifaHoraCentavos: rate ?? 0,
      })
    if (await writes.run('project', send, ({ codigo }) => `Proyecto ${codigo} creado.`)) draft.reset()
  }

  return (
    <FormCard
      title="Nuevo proyecto"
      writes={writes}
      name="project"
      variant="outline"
      submitLabel="Crear proyecto"
      onSubmit={createProject}
    >
      <Field label="Código (ej. PRJ-01)" required>
        <TextInput {...draft.field('codigo')} />
      </Field>
      <Field label="Nombre del proyecto" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <Field label="Cliente" className="@sm:col-span-2">
        <TextInput {...draft.field('clienteNombre')} />
      </Field>
      <Field label="Presupuesto ($)">
        <AmountInput {...draft.field('budget')} allowZero />
      </Field>
      <Field label="Tarifa por hora ($)">
        <AmountInput {...draft.field('rate')} allowZero />
      </Field>
    </FormCard>
  )
}

/**
 * The fields that start over after each saved entry. The project and the type are left out, so
 * that several entries for one project can be recorded in a row. The same object supplies the
 * initial values, which keeps the first and the later blank states alike.
 */
const CLEARED_AFTER_SAVE = { hours: '', amount: null as TypedAmount, descripcion: '' }

export function ProjectEntryForm({ writes }: { writes: Writes }) {
  const projects = useQuery(projectsQuery)
  const draft = useDraft(
    { ...CLEARED_AFTER_SAVE, project: '', tipo: 'horas' as ProjectEntry['tipo'] },
    { name: 'registro-proyecto', busy: writes.running === 'entry', keptAcrossViews: true },
  )
  const { project, tipo, hours, amount, descripcion } = draft.values
  // Undefined until the projects have loaded and one is chosen. The amount label shows '$' in the
  // meantime.
  const currency = projects.data?.find(({ id }) => id === project)?.moneda

  // Hours give `{ horas }` and the other two types give `{ montoCentavos }`, so a request never
  // carries both. For an expense or income, a null or 'invalid' amount makes `figure` false and
  // nothing is sent. A typed 1500 cents gives `{ montoCentavos: 1500 }`.
  async function recordEntry() {
    // Send only the visible field. The hidden field keeps its text.
    const figure =
      tipo === 'horas' ? { horas: parseQuantity(hours) } : typeof amount === 'number' && { montoCentavos: amount }
    if (!figure) return
    const send = () => produccionApi.registrarEnProyecto(project, { tipo, ...figure, descripcion })
    // `restart` gets only the fields to clear, unlike the full `reset` of the project form. After
    // a failure neither happens and the input stays.
    if (await writes.run('entry', send, 'Registro cargado al proyecto.')) draft.restart(CLEARED_AFTER_SAVE)
  }

  return (
    <FormCard
      title="Cargar horas, gasto o ingreso"
      writes={writes}
      name="entry"
      submitLabel="Registrar movimiento"
      onSubmit={recordEntry}
    >
      <RecordChoice
        label="Proyecto"
        emptyLabel="Elegí un proyecto…"
        required
        className="@sm:col-span-2"
        query={projects}
        choices={recordsToChoices(projects.data)}
        failure="No pudimos cargar los proyectos."
        none="Todavía no hay proyectos. Creá el primero en «Nuevo proyecto»."
        {...draft.field('project')}
      />
      <Field label="Tipo">
        <Select {...draft.choice('tipo')}>
          <option value="horas">Horas trabajadas</option>
          <option value="gasto">Gasto directo</option>
          <option value="ingreso">Ingreso / Certificación</option>
        </Select>
      </Field>
      {tipo === 'horas' ? (
        <QuantityField label="Horas" required allowNegative {...draft.field('hours')} />
      ) : (
        <Field label={`Importe (${currency ? currencySymbol(currency) : '$'})`} required>
          <AmountInput {...draft.field('amount')} allowNegative />
        </Field>
      )}
      <Field label="Descripción" className="@sm:col-span-2">
        <TextInput {...draft.field('descripcion')} />
      </Field>
    </FormCard>
  )
}
