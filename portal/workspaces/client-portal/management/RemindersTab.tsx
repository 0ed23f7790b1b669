import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { centsToMoney } from '../../shared/figures.ts'
import { Line, LineList } from '../../shared/page/LineList.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import type { DunningReminder, DunningRule } from '../records.ts'
import { remindersQuery, stagesQuery } from './queries.ts'
import { type ListProps, RowWriteButton } from './RowWriteButton.tsx'
import { StageForm } from './StageForm.tsx'

const titleWithCount = (title: string, rows?: unknown[]) => (rows ? `${title} (${rows.length})` : title)

const formatReminderDay = (daysAfterDue: number) =>
  daysAfterDue === 0 ? 'Día de vencimiento' : `${Math.abs(daysAfterDue)} días ${daysAfterDue < 0 ? 'antes' : 'después'}`

function StageLine({ stage, writes, editable }: ListProps & { stage: DunningRule }) {
  const deleteButton = editable && (
    <RowWriteButton
      writes={writes}
      recordName={stage.nombre}
      tone="text-bad"
      write={() => clientPortalApi.eliminarReglaDunning(stage.id)}
      notice="Regla eliminada."
    >
      Eliminar
    </RowWriteButton>
  )
  return (
    <Line detail={stage.plantilla} end={deleteButton}>
      {stage.nombre} · {formatReminderDay(stage.diasOffset)} ({stage.canal})
    </Line>
  )
}

/** Renders a reminder. Two stages may remind of the same invoice on the same day, so the key includes the index. */
const renderReminder = (reminder: DunningReminder, index: number) => (
  <Line key={`${reminder.invoiceRef}-${reminder.diasOffset}-${index}`} detail={reminder.mensajePreview}>
    {joinWithDots(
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
        <TitledCard title={titleWithCount('Etapas configuradas', dataUnlessFailed(stages))}>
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
        <TitledCard title={titleWithCount('Recordatorios que disparan hoy', dataUnlessFailed(reminders))}>
          <ScreenState query={reminders} empty="No hay facturas que coincidan hoy con tus reglas de recordatorio.">
            {(rows) => <LineList>{rows.map(renderReminder)}</LineList>}
          </ScreenState>
        </TitledCard>
      </div>
    </>
  )
}
