import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { joinFacts } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatTypedCents, MISSING } from '#locale/formatNumbers.ts'
import { centsToMoney } from '../shared/figures.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { useDraft } from '../shared/forms/useDraft.ts'
import { CurrencyField } from '../shared/forms/WordSelect.tsx'
import { Kept } from '../shared/page/Kept.tsx'
import { OverActions, RecordTable, Stacked } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { payrollApi } from './payrollApi.ts'
import { employeesQuery } from './queries.ts'
import type { PayrollEmployee } from './records.ts'

const BLANK = { legajo: '', nombre: '', cuil: '', puesto: '', area: '', cbu: '', moneda: 'ARS', basico: '' }

/** The record as a form holds it. What an older record lacks is an empty box. */
const draftOf = ({ sueldoBasicoCentavos: cents, ...record }: PayrollEmployee) => ({
  ...BLANK,
  ...record,
  basico: formatTypedCents(cents),
  cents: cents as TypedAmount,
})

type FormProps = { writes: Writes; corrected?: PayrollEmployee; onDone?: () => void }

function EmployeeForm({ writes, corrected, onDone }: FormProps) {
  const draft = useDraft(corrected ? draftOf(corrected) : { ...BLANK, cents: null as TypedAmount })

  async function save() {
    const { cents, ...typed } = draft.values
    if (typeof cents !== 'number') return
    const send = () => payrollApi.guardarEmpleado({ ...typed, sueldoBasicoCentavos: cents })
    if (!(await writes.run('employee', send, ({ legajo, nombre }) => `Legajo ${legajo} (${nombre}) guardado.`))) return
    draft.reset()
    onDone?.()
  }

  return (
    <FormCard
      title={corrected ? `Corregir legajo ${corrected.legajo}` : 'Nuevo legajo'}
      description={corrected && 'Rige para las próximas liquidaciones. Un borrador se puede recalcular.'}
      writes={writes}
      name="employee"
      submitLabel="Guardar legajo"
      busyLabel="Guardando…"
      onSubmit={save}
      onCancel={onDone}
    >
      <Field label="Legajo (ej. LEG-001)" required>
        <TextInput {...draft.field('legajo')} readOnly={Boolean(corrected)} />
      </Field>
      <Field label="Nombre y apellido" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <Field label="CUIL">
        <TextInput {...draft.field('cuil')} />
      </Field>
      <Field label="Puesto">
        <TextInput {...draft.field('puesto')} />
      </Field>
      <Field label="CBU (22 dígitos)" className="@sm:col-span-2">
        <TextInput {...draft.field('cbu')} inputMode="numeric" />
      </Field>
      <CurrencyField {...draft.choice('moneda')} />
      <Field label="Sueldo básico" required>
        <AmountInput
          {...draft.field('cents')}
          autoFocus={Boolean(corrected)}
          currency={draft.values.moneda}
          onInput={({ currentTarget }) => draft.change({ basico: currentTarget.value })}
        />
      </Field>
    </FormCard>
  )
}

const salary = ({ sueldoBasicoCentavos, moneda }: PayrollEmployee) => centsToMoney(sueldoBasicoCentavos, moneda)

const COLUMNS: Columns<PayrollEmployee> = [
  { key: 'file', header: 'Legajo', render: ({ legajo }) => legajo },
  { key: 'name', header: 'Empleado', render: ({ nombre }) => <span className="font-semibold">{nombre}</span> },
  { key: 'cuil', header: 'CUIL', tabular: true, render: ({ cuil }) => cuil || MISSING },
  { key: 'job', header: 'Puesto', render: ({ puesto }) => puesto || MISSING },
  { key: 'salary', header: 'Básico', align: 'right', render: salary },
]

type Correct = (row: PayrollEmployee, button: HTMLElement) => void

function EmployeeTable({ rows, onCorrect }: { rows: PayrollEmployee[]; onCorrect?: Correct }) {
  const correct = (row: PayrollEmployee) =>
    onCorrect && (
      <ActionButton
        type="button"
        aria-label={`Corregir el legajo de ${row.nombre}`}
        className="md:-my-1 print:hidden"
        onClick={({ currentTarget }) => onCorrect(row, currentTarget)}
      >
        Corregir
      </ActionButton>
    )
  return (
    <RecordTable
      label="Legajos"
      rows={rows}
      columns={onCorrect ? [...COLUMNS, { key: 'action', header: 'Acción', align: 'right', render: correct }] : COLUMNS}
      narrowColumns={[
        {
          key: 'name',
          header: 'Empleado',
          render: ({ legajo, nombre, puesto, cuil }) => (
            <Stacked under={joinFacts(legajo, puesto, cuil)}>{nombre}</Stacked>
          ),
        },
        {
          key: 'salary',
          header: 'Básico',
          align: 'right',
          render: (row) => <OverActions actions={correct(row)}>{salary(row)}</OverActions>,
        },
      ]}
    />
  )
}

export function EmployeesTab({ writes }: { writes: Writes }) {
  const editable = useCan()('editar_datos')
  const [corrected, setCorrected] = useState<PayrollEmployee>()
  const pressed = useRef<HTMLElement>(null)

  const correct: Correct = (row, button) => {
    pressed.current = button
    setCorrected(row)
  }
  // Back to the row: a raise goes down the whole list.
  function leave() {
    setCorrected(undefined)
    pressed.current?.focus()
  }

  return (
    <>
      {/* A new colleague who is half typed waits there meanwhile. */}
      <Kept shown={editable && !corrected}>
        <EmployeeForm writes={writes} />
      </Kept>
      {corrected && <EmployeeForm key={corrected.id} writes={writes} corrected={corrected} onDone={leave} />}
      <TitledCard title="Legajos">
        <ScreenState query={useQuery(employeesQuery)} empty="Todavía no cargaste legajos.">
          {(rows) => <EmployeeTable rows={rows} onCorrect={editable ? correct : undefined} />}
        </ScreenState>
      </TitledCard>
    </>
  )
}
