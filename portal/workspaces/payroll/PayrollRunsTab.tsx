import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { businessToday, monthOf } from '#locale/calendar.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { CurrencyField } from '../shared/forms/LabelSelect.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { PayrollRunCard } from './PayrollRunCard.tsx'
import { payrollApi } from './payrollApi.ts'
import { payrollRunsQuery } from './queries.ts'

function PayrollRunForm({ writes }: { writes: Writes }) {
  const draft = useDraft(
    { periodo: monthOf(businessToday()), moneda: 'ARS' },
    { name: 'sueldos-liquidacion', busy: writes.running === 'run', keptAcrossViews: true, presets: ['periodo'] },
  )

  async function create() {
    const created = await writes.run(
      'run',
      () => payrollApi.crearLiquidacion(draft.values),
      ({ periodo, cantidadEmpleados }) => `Liquidación ${periodo} generada para ${cantidadEmpleados} empleado(s).`,
    )
    if (created) draft.restart({})
  }

  return (
    <FormCard
      title="Generar liquidación mensual"
      description="Calcula aportes (11 % Jubilación, 3 % Obra Social, 3 % Ley 19.032) y contribuciones patronales sobre todos los legajos activos de la moneda elegida."
      writes={writes}
      name="run"
      submitLabel={
        <>
          <PlusIcon />
          Liquidar período
        </>
      }
      busyLabel="Liquidando…"
      onSubmit={create}
    >
      <Field label="Período" required>
        <TextInput {...draft.field('periodo')} placeholder="AAAA-MM" />
      </Field>
      <CurrencyField {...draft.choice('moneda')} />
    </FormCard>
  )
}

export function PayrollRunsTab({ writes }: { writes: Writes }) {
  const can = useCan()
  return (
    <>
      {can('editar_datos') && <PayrollRunForm writes={writes} />}
      <ScreenState
        query={useQuery(payrollRunsQuery)}
        empty="Todavía no generaste liquidaciones de sueldos."
        className={STANDALONE_CARD}
      >
        {(runs) =>
          runs.map((run) => (
            <ErrorBoundary key={run.id}>
              <PayrollRunCard run={run} writes={writes} />
            </ErrorBoundary>
          ))
        }
      </ScreenState>
    </>
  )
}
