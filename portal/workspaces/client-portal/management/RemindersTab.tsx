import { useQuery } from '@tanstack/react-query'
import { joinFacts } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { centsToMoney } from '../../shared/figures.ts'
import { Line, LineList } from '../../shared/page/LineList.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import type { DunningReminder, DunningRule } from '../records.ts'
import { remindersQuery, stagesQuery } from './queries.ts'
import { type ListProps, RowWrite } from './RowWrite.tsx'
import { StageForm } from './StageForm.tsx'

const withCount = (title: string, rows?: unknown[]) => (rows ? `${title} (${rows.length})` : title)

const firingDay = (offset: number) =>
  offset === 0 ? 'Día de vencimiento' : `${Math.abs(offset)} días ${offset < 0 ? 'antes' : 'después'}`

function StageLine({ stage, writes, editable }: ListProps & { stage: DunningRule }) {
  const remove = editable && (
    <RowWrite
      writes={writes}
      about={stage.nombre}
      tone="text-bad"
      write={() => clientPortalApi.eliminarReglaDunning(stage.id)}
      notice="Regla eliminada."
    >
      Eliminar
    </RowWrite>
  )
  return (
    <Line detail={stage.plantilla} end={remove}>
      {stage.nombre} · {firingDay(stage.diasOffset)} ({stage.canal})
    </Line>
  )
}

/** Renders a reminder. Two stages may remind of the same invoice on the same day, so the key includes the index. */
const reminderLine = (reminder: DunningReminder, at: number) => (
  <Line key={`${reminder.invoiceRef}-${reminder.diasOffset}-${at}`} detail={reminder.mensajePreview}>
    {joinFacts(
      reminder.contraparteNombre,
      centsToMoney(reminder.importeCentavos, reminder.moneda),
      reminder.reglaNombre,
    )}
  </Line>
)

export function RemindersTab(props: ListProps) {
  const stages = useQuery(stagesQuery)
  const reminders = useQuery(remindersQuery)
  return (
    <>
      {props.editable && <StageForm writes={props.writes} />}
      <div className="grid items-start gap-4 @3xl:grid-cols-2">
        <TitledCard title={withCount('Etapas configuradas', dataUnlessFailed(stages))}>
          <ScreenState query={stages} empty="Todavía no configuraste etapas de recordatorio.">
            {(rows) => (
              <LineList>
                {rows.map((stage) => (
                  <StageLine key={stage.id} stage={stage} {...props} />
                ))}
              </LineList>
            )}
          </ScreenState>
        </TitledCard>
        <TitledCard title={withCount('Recordatorios que disparan hoy', dataUnlessFailed(reminders))}>
          <ScreenState query={reminders} empty="No hay facturas que coincidan hoy con tus reglas de recordatorio.">
            {(rows) => <LineList>{rows.map(reminderLine)}</LineList>}
          </ScreenState>
        </TitledCard>
      </div>
    </>
  )
}
